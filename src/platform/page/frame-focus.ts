import { focusedField } from '../focused-field.web';
import { lastKey } from './last-input';

/** Asks a frame whether the person has just pressed something in it, and its answer. */
const ASKS = 'korvuAsks';
const IS_PRESSED = 'korvuPressed';

/** Tells a frame that the focus is back. */
const IS_BACK = 'korvuBack';

/** Nobody types in a field and is at another page so soon after, unless they have left by the Tab key. */
const TYPING_MS = 600;

/** Runs in the frame. A press in any page within it counts; one elsewhere in the app doesn't. */
export const FOCUS_ANSWER = `
  let left = null;
  addEventListener('focusout', ({ target }) => {
    left = target;
    // Whoever is done with a field, but not with the page, doesn't want it back.
    setTimeout(() => document.hasFocus() && (left = null));
  });
  addEventListener('message', ({ source, data }) => {
    if (source !== parent) return;
    if (data?.${IS_BACK} && document.hasFocus()) left?.focus({ preventScroll: true });
    if (data?.${ASKS}) parent.postMessage({ ${IS_PRESSED}: navigator.userActivation?.isActive ?? true }, '*');
  });`;

/**
 * Browsers give the focus back to what had it before a dialog, but not to a page in a frame. To be called before the dialog
 * opens; the returned function once it has closed.
 */
export function noteFrameFocus(): () => void {
  const frame = document.activeElement;
  return () => {
    if (!(frame instanceof HTMLIFrameElement)) return;
    frame.focus({ preventScroll: true });
    frame.contentWindow?.postMessage({ [IS_BACK]: true }, '*');
  };
}

/**
 * A page may take the focus by itself, and with it what the person is typing. Then the field gets it back. To be called with a
 * frame that runs `FOCUS_ANSWER`.
 */
export function keepTypingFrom(frame: HTMLIFrameElement): () => void {
  const stop = new AbortController();
  const { signal } = stop;
  let field: ReturnType<typeof focusedField.get> = null;
  let gaveAt = -Infinity;
  const giveBack = () => {
    if (document.activeElement !== frame) return;
    gaveAt = performance.now();
    field?.focus({ preventScroll: true });
  };

  const early = { capture: true, signal };
  document.addEventListener('focusin', () => (field = focusedField.get()), early);
  window.addEventListener('blur', () => {
    if (document.activeElement !== frame || !field || lastKey.key === 'Tab') return;
    // Not at once: the browser is still moving the focus.
    if (performance.now() - Math.max(lastKey.at, gaveAt) < TYPING_MS) setTimeout(giveBack);
    else frame.contentWindow?.postMessage({ [ASKS]: true }, '*');
  }, { signal });
  window.addEventListener('message', ({ source, data }) => {
    if (source === frame.contentWindow && data?.[IS_PRESSED] === false) giveBack();
  }, { signal });
  return () => stop.abort();
}
