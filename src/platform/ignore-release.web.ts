import type { ignoreRelease as phone } from './ignore-release';

/** After a finger is lifted its click comes at once, if it comes. */
const CLICK_WAIT_MS = 100;

export const ignoreRelease = (() => {
  const ignore = (event: Event) => {
    // The app itself clicks to open a picker.
    if (!event.isTrusted) return;
    event.preventDefault();
    event.stopPropagation();
  };
  const over = new AbortController();
  const listening = { capture: true, signal: over.signal };
  addEventListener('click', ignore, listening);
  // A browser that has taken the finger for its own scrolling never tells of its release: the next press is another one.
  addEventListener('pointerdown', () => over.abort(), listening);
  for (const end of ['pointerup', 'pointercancel']) {
    addEventListener(end, () => setTimeout(() => over.abort(), CLICK_WAIT_MS), listening);
  }
}) satisfies typeof phone;
