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
  const stop = () => {
    removeEventListener('click', ignore, true);
    removeEventListener('pointerdown', stop, true);
  };
  addEventListener('click', ignore, true);
  // A browser that has taken the finger for its own scrolling never tells of its release: the next press is another one.
  addEventListener('pointerdown', stop, true);
  for (const end of ['pointerup', 'pointercancel']) {
    addEventListener(end, () => setTimeout(stop, CLICK_WAIT_MS), { capture: true, once: true });
  }
}) satisfies typeof phone;
