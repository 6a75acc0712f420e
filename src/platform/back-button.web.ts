import type { onBackButton as phone } from './back-button';

/** The router writes the history a little after its screens have changed. */
const ROUTER_MS = 100;

interface Listener {
  goBack: () => boolean;
  /** The router's id of the entry of the history that it belongs to. */
  entry?: unknown;
}

/** The latest is asked first. */
const listeners: Listener[] = [];

/** Entries that have a second one over them, for the way back to take away. */
const doubled = new Set<unknown>();

/** The browser's way back asks the listeners before the router. So does Escape, where nothing else takes it. */
export const onBackButton = ((goBack) => {
  const listener: Listener = { goBack };
  listeners.push(listener);
  const timer = setTimeout(() => {
    listener.entry = history.state?.id;
    double();
  }, ROUTER_MS);
  return () => {
    clearTimeout(timer);
    listeners.splice(listeners.indexOf(listener), 1);
  };
}) satisfies typeof phone;

const goBackFrom = (entry: unknown) =>
  listeners.toReversed().some((listener) => listener.entry === entry && listener.goBack());

function double() {
  const id: unknown = history.state?.id;
  if (doubled.has(id)) return;
  doubled.add(id);
  history.replaceState({ ...history.state, isBelow: true }, '');
  history.pushState({ id }, '');
}

/** Comes before the router, which mustn't hear of an entry that isn't its own. */
function onWayBack(event: PopStateEvent) {
  if (!event.state?.isBelow) return;
  event.stopImmediatePropagation();
  const { id } = event.state;
  doubled.delete(id);
  if (goBackFrom(id)) double();
  else history.back();
}

function onKeyDown(event: KeyboardEvent) {
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
  if (goBackFrom(history.state?.id)) event.preventDefault();
}

// Pages are also drawn where there is no window.
if (typeof window !== 'undefined') {
  window.addEventListener('popstate', onWayBack, true);
  window.addEventListener('keydown', onKeyDown);
}
