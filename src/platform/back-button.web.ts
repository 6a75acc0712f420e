import type * as phone from './back-button';
import { isComposed } from './composed-keys';
import { escapeEmpties } from './escape-empties';

/** The router writes the history a little after its screens have changed. */
const ROUTER_MS = 100;
/** A way through the history that has led nowhere by then never will. */
const TRAVEL_MS = 1000;

/** The latest is asked first. */
const listeners: (() => boolean)[] = [];
/** Marks the sheets that are screens, as long as they are open. */
export const SCREEN_SHEET = 'data-screen-sheet';

/** How many sheets that are screens were open when each began. What has been covered since isn't asked. */
const sheetsAt = new WeakMap<() => boolean, number>();
const countSheets = () => document.querySelectorAll(`[${SCREEN_SHEET}]`).length;

/** The router's ids of the entries of the history that have a second one over them, for the way back to take away. */
const doubled = new Set<unknown>();

/** Until when the router may be on a way of its own through the history. */
let travelsUntil = 0;
const isTravelling = () => performance.now() < travelsUntil;

/** The browser's way back asks the listeners before the router. So does Escape, where nothing else takes it. */
export const onBackButton = ((listener) => {
  listeners.push(listener);
  sheetsAt.set(listener, countSheets());
  setTimeout(double, ROUTER_MS);
  return () => {
    const place = listeners.indexOf(listener);
    if (place >= 0) listeners.splice(place, 1);
  };
}) satisfies typeof phone.onBackButton;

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
  if (listeners.length === 0 || doubled.has(id) || isTravelling()) return;
  doubled.add(id);
  history.replaceState({ ...history.state, isBelow: true }, '');
  history.pushState({ id }, '');
}

function goBack() {
  const sheets = countSheets();
  return listeners.toReversed().some((listener) => (sheetsAt.get(listener) ?? 0) >= sheets && listener());
}

/** Comes before the router, which mustn't hear of an entry that isn't its own. */
function onMoved(event: PopStateEvent) {
  if (spent.some((isSpent) => isSpent(location.pathname))) {
    event.stopImmediatePropagation();
    stay();
    return;
  }
  noteHere();
  if (event.state?.isBelow) {
    event.stopImmediatePropagation();
    doubled.delete(event.state.id);
    if (!isTravelling() && goBack()) return double();
    // Where this leads out of the app, the browser may ask first, and the person stay on this entry.
    history.replaceState({ id: event.state.id }, '');
    history.back();
  } else if (isTravelling()) {
    travelsUntil = 0;
    setTimeout(double, ROUTER_MS);
  }
}

function onKeyDown(event: KeyboardEvent) {
  if (event.key === 'Escape' && !event.defaultPrevented && !isComposed(event) && goBack()) event.preventDefault();
}

/** In a sheet the key also counts in a text field, which keeps its keys to itself. */
function onKeyDownFirst(event: KeyboardEvent) {
  if (event.key !== 'Escape' || countSheets() === 0 || escapeEmpties(event)) return;
  onKeyDown(event);
  if (event.defaultPrevented) event.stopImmediatePropagation();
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
  window.addEventListener('keydown', onKeyDownFirst, true);
  window.addEventListener('keydown', onKeyDown);
  leadRouter();
}
