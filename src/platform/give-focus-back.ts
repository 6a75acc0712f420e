import { hasLostFocus } from './modal-dialog';

const LOOK_EVERY_MS = 100;
const MOST_LOOKS = 25;

/** A sheet takes the focus itself that anything in it has lost. */
const isFocusNowhere = () => hasLostFocus() || document.activeElement?.getAttribute('role') === 'dialog';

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
