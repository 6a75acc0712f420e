import { realKeyboard } from '../real-keyboard';
import { cameByKeys, hasLostFocus } from './focus';

const LOOK_EVERY_MS = 100;
const MOST_LOOKS = 25;

/** A sheet takes the focus itself that anything in it has lost. */
const isFocusNowhere = () => hasLostFocus() || document.activeElement?.getAttribute('role') === 'dialog';

/** What has the focus, to be given it back. Text fields aren't, and nothing is to those who touch the screen. */
export function focusedNow(): HTMLElement | null {
  const focused = document.querySelector<HTMLElement>(':focus:not(input, textarea, [contenteditable])');
  return cameByKeys() || realKeyboard.isUsed() ? focused : null;
}

/**
 * Focuses what had the focus before something covered it, unless the person goes on elsewhere. What covered it keeps
 * the focus until it has gone, and more may be on its way out over it. The returned function gives up.
 */
export function giveFocusBack(last: HTMLElement): () => void {
  let looks = 0;
  const timer = setInterval(() => {
    if (isFocusNowhere()) last.focus({ preventScroll: true });
    if (document.activeElement === last || ++looks === MOST_LOOKS) clearInterval(timer);
  }, LOOK_EVERY_MS);
  return () => clearInterval(timer);
}
