import type { nameSheet as phone } from './sheet-name';

/** A sheet that has not come by then is not coming. */
const PATIENCE_MS = 10_000;

let stopWaiting = () => {};

function give(name: string): boolean {
  const sheet = document.querySelector('[data-vaul-drawer]:not([aria-label])');
  sheet?.setAttribute('aria-label', name);
  return sheet !== null;
}

/** The router leaves its sheets without a name, and draws them a little after their screen has the focus. */
export const nameSheet = ((name) => {
  stopWaiting();
  if (give(name)) return;
  const changes = new MutationObserver(() => {
    if (give(name)) stopWaiting();
  });
  changes.observe(document.body, { childList: true, subtree: true });
  const timer = setTimeout(() => stopWaiting(), PATIENCE_MS);
  stopWaiting = () => {
    changes.disconnect();
    clearTimeout(timer);
  };
}) satisfies typeof phone;
