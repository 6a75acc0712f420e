import type * as phone from './back-button';
import { addLayer, goBack, type KeyLayer } from './page/keys';

/** The router writes the history a little after its screens have changed. */
export const ROUTER_MS = 100;
/** A way through the history that has led nowhere by then never will. */
const TRAVEL_MS = 1000;

/** How many wait for the way back. */
let waiting = 0;

/** The router's ids of the entries of the history that have a second one over them, for the way back to take away. */
const doubled = new Set<unknown>();

/** Until when the router may be on a way of its own through the history. */
let travelsUntil = 0;
const isTravelling = () => performance.now() < travelsUntil;

/** For what covers the window and takes the way back itself. Gives what ends it. */
export function coverWindow(layer: KeyLayer): () => void {
  const end = addLayer(layer);
  waiting += 1;
  setTimeout(double, ROUTER_MS);
  let isOver = false;
  return () => {
    if (isOver) return;
    isOver = true;
    waiting -= 1;
    end();
  };
}

/** The browser's way back asks the listeners before the router. So does Escape, where nothing else takes it. */
export const onBackButton = ((back) => coverWindow({ back })) satisfies typeof phone.onBackButton;

/** Say which paths are over for good. */
const spent: ((path: string) => boolean)[] = [];

/** Where the person was before the browser moved. */
let here = { id: undefined as unknown, url: '' };
const noteHere = () => void (here = { id: history.state?.id, url: location.href });

/** The router would build the screens anew on the way back to such a path. What shows stays instead. */
export const passOver = ((isSpent) => {
  spent.push(isSpent);
  return () => void spent.splice(spent.indexOf(isSpent), 1);
}) satisfies typeof phone.passOver;

function stay() {
  const { id, url } = here;
  history.replaceState({ id }, '', url);
  doubled.delete(id);
  double();
}

function double() {
  const id: unknown = history.state?.id;
  if (waiting === 0 || doubled.has(id) || isTravelling()) return;
  doubled.add(id);
  history.replaceState({ ...history.state, isBelow: true }, '');
  history.pushState({ id }, '');
}

/** Comes before the router, which mustn't hear of an entry that isn't its own. */
function onMoved(event: PopStateEvent) {
  if (spent.some((isSpent) => isSpent(location.pathname))) {
    event.stopImmediatePropagation();
    stay();
    return;
  }
  if (event.state?.isBelow) {
    event.stopImmediatePropagation();
    // The entry over it may have another path by now: the router gives one to a sheet that closes after a reload.
    if (!isTravelling() && goBack('history')) return stay();
    noteHere();
    doubled.delete(event.state.id);
    // Where this leads out of the app, the browser may ask first, and the person stay on this entry.
    history.replaceState({ id: event.state.id }, '');
    history.back();
    return;
  }
  noteHere();
  if (isTravelling()) {
    travelsUntil = 0;
    setTimeout(double, ROUTER_MS);
  }
}

/** The router counts its own entries only. */
function leadRouter() {
  for (const write of ['pushState', 'replaceState'] as const) {
    const run = history[write].bind(history);
    history[write] = (...entry) => {
      run(...entry);
      noteHere();
    };
  }
  const go = history.go.bind(history);
  history.go = (steps = 0) => {
    travelsUntil = performance.now() + TRAVEL_MS;
    go(steps < 0 && doubled.delete(history.state?.id) ? steps - 1 : steps);
  };
}

// Pages are also drawn where there is no window.
if (typeof window !== 'undefined') {
  window.addEventListener('popstate', onMoved, true);
  leadRouter();
}
