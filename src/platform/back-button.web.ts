import type * as phone from './back-button';

/** The router writes the history a little after its screens have changed. */
const ROUTER_MS = 100;
/** A way through the history that has led nowhere by then never will. */
const TRAVEL_MS = 1000;
/** The way back has come to the beginning of the history when it has led nowhere by then. */
const TURN_MS = 300;

/** The latest is asked first. */
const listeners: (() => boolean)[] = [];

/** The router's ids of the entries of the history that have a second one over them, for the way back to take away. */
const doubled = new Set<unknown>();

/** Until when the router may be on a way of its own through the history. */
let travelsUntil = 0;
const isTravelling = () => Date.now() < travelsUntil;

/** The browser's way back asks the listeners before the router. So does Escape, where nothing else takes it. */
export const onBackButton = ((listener) => {
  listeners.push(listener);
  setTimeout(double, ROUTER_MS);
  return () => {
    const place = listeners.indexOf(listener);
    if (place >= 0) listeners.splice(place, 1);
  };
}) satisfies typeof phone.onBackButton;

/** Say which paths the way back leads past. */
const passing: ((path: string) => boolean)[] = [];
/** How many such entries the way back has just passed, and what turns it round where nothing lies beyond them. */
let passed = 0;
let turning: ReturnType<typeof setTimeout> | undefined;
let hasTurned = false;

/** The router would build the screens anew on the way back to these paths. The way leads past them. */
export const passOver = ((isPassed) => {
  passing.push(isPassed);
  return () => void passing.splice(passing.indexOf(isPassed), 1);
}) satisfies typeof phone.passOver;

function goPast() {
  passed += 1;
  clearTimeout(turning);
  turning = setTimeout(() => {
    hasTurned = true;
    history.go(passed);
    passed = 0;
  }, TURN_MS);
  history.back();
}

function double() {
  const id: unknown = history.state?.id;
  if (listeners.length === 0 || doubled.has(id) || isTravelling()) return;
  doubled.add(id);
  history.replaceState({ ...history.state, isBelow: true }, '');
  history.pushState({ id }, '');
}

const goBack = () => listeners.toReversed().some((listener) => listener());

/** Comes before the router, which mustn't hear of an entry that isn't its own. */
function onMoved(event: PopStateEvent) {
  if (!hasTurned && passing.some((isPassed) => isPassed(location.pathname))) {
    event.stopImmediatePropagation();
    goPast();
    return;
  }
  clearTimeout(turning);
  passed = 0;
  if (hasTurned) {
    event.stopImmediatePropagation();
    hasTurned = false;
    travelsUntil = 0;
    setTimeout(double, ROUTER_MS);
  } else if (event.state?.isBelow) {
    event.stopImmediatePropagation();
    doubled.delete(event.state.id);
    if (!isTravelling() && goBack()) double();
    else history.back();
  } else if (isTravelling()) {
    travelsUntil = 0;
    setTimeout(double, ROUTER_MS);
  }
}

function onKeyDown(event: KeyboardEvent) {
  if (event.key === 'Escape' && !event.defaultPrevented && !event.isComposing && goBack()) event.preventDefault();
}

/** The router counts its own entries only. */
function leadRouter() {
  const go = history.go.bind(history);
  history.go = (steps = 0) => {
    travelsUntil = Date.now() + TRAVEL_MS;
    go(steps < 0 && doubled.delete(history.state?.id) ? steps - 1 : steps);
  };
}

// Pages are also drawn where there is no window.
if (typeof window !== 'undefined') {
  window.addEventListener('popstate', onMoved, true);
  window.addEventListener('keydown', onKeyDown);
  leadRouter();
}
