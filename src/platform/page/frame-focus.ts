import { focusedField } from '../focused-field.web';
import { PRESSES } from '../frame-manners';
import { lastKey, lastPress } from './last-input';

/** Tells a frame that the person types in a field of the app; asks whether they have pressed something in it since; its answer. */
const TYPES = 'korvuTypes';
const ASKS = 'korvuAsks';
const IS_PRESSED = 'korvuPressed';

/** Tells a frame that the focus is back. */
const IS_BACK = 'korvuBack';

/** Who leaves a field by the Tab key is at the page by then, also on a busy machine. */
const TAB_MS = 1000;

/** A page that is too busy to answer doesn't hear the keys for longer than this. One that is busy can't take the focus again. */
const WAIT_MS = 60;
const MOST_TRIES = 3;

/**
 * Runs in the frame. A press in it counts, and one that the page within it has noted (`FRAME_MANNERS`). Of pages further within
 * the browser alone knows, for some seconds after each press: that tells nothing when the last one was just before.
 */
export const FOCUS_ANSWER = `
  let left = null, isPressed = false, wasActive = false;
  const isActive = () => navigator.userActivation?.isActive ?? true;
  const press = () => void (isPressed = true);
  const known = new WeakSet();
  addEventListener('pointerdown', press, true);
  addEventListener('focusout', ({ target }) => {
    left = target;
    // Whoever is done with a field, but not with the page, doesn't want it back.
    setTimeout(() => document.hasFocus() && (left = null));
  });
  addEventListener('message', ({ source, data, ports }) => {
    // The first word of a page comes before its own scripts run, so they can't say this in its place.
    if (source?.parent === window && source !== window && !known.has(source)) {
      known.add(source);
      if (data?.${PRESSES} && ports[0]) ports[0].onmessage = press;
    }
    if (source !== parent) return;
    if (data?.${IS_BACK} && document.hasFocus()) left?.focus({ preventScroll: true });
    if (data?.${TYPES}) [isPressed, wasActive] = [false, isActive()];
    if (data?.${ASKS}) parent.postMessage({ ${IS_PRESSED}: isPressed || (isActive() && !wasActive) }, '*');
  });`;

/** The frame that the app itself has just given the focus to. */
let givenTo: Element | null = null;

/**
 * Browsers give the focus back to what had it before a dialog, but not to a page in a frame. To be called before the dialog
 * opens; the returned function once it has closed.
 */
export function noteFrameFocus(): () => void {
  const frame = document.activeElement;
  return () => void (frame instanceof HTMLIFrameElement && giveFocus(frame));
}

function giveFocus(frame: HTMLIFrameElement) {
  givenTo = frame;
  frame.focus({ preventScroll: true });
  frame.contentWindow?.postMessage({ [IS_BACK]: true }, '*');
}

/**
 * A page may take the focus by itself, and with it what the person is typing: no browser keeps it from that. Then `onThief` is to
 * end the page at once, and the field gets the focus back. To be called with a frame that runs `FOCUS_ANSWER`.
 */
export function guardTyping(frame: HTMLIFrameElement, onThief: () => void): () => void {
  const stop = new AbortController();
  const { signal } = stop;
  let field: HTMLElement | null = null;
  /** The field that has lost the focus, while the page is asked why. */
  let robbed: HTMLElement | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let askedAt = 0;
  let tries = 0;
  const giveBack = () => robbed?.focus({ preventScroll: true });

  const look = () => {
    if (document.activeElement instanceof HTMLIFrameElement) return;
    givenTo = null;
    field = focusedField.get();
    if (field && !robbed) frame.contentWindow?.postMessage({ [TYPES]: true }, '*');
  };
  const ask = () => {
    robbed = field;
    frame.contentWindow?.postMessage({ [ASKS]: true }, '*');
    timer = setTimeout(giveBack, WAIT_MS);
    askedAt = performance.now();
    tries = 0;
  };
  const judge = (isPressed: boolean) => {
    clearTimeout(timer);
    if (!isPressed) {
      onThief();
      giveBack();
    } else if (document.activeElement === robbed && Math.max(lastKey.at, lastPress.at) < askedAt) giveFocus(frame);
    robbed = null;
  };

  look();
  document.addEventListener('focusin', look, { capture: true, signal });
  document.addEventListener('focusout', () => setTimeout(look), { capture: true, signal });
  window.addEventListener('blur', () => {
    if (document.activeElement !== frame || !field || givenTo === frame) return;
    if (lastKey.key === 'Tab' && lastKey.target === field && performance.now() - lastKey.at < TAB_MS) return;
    if (!robbed) ask();
    else if (++tries > MOST_TRIES) judge(false);
    else setTimeout(giveBack);
  }, { signal });
  window.addEventListener('message', ({ source, data }) => {
    if (robbed && source === frame.contentWindow && typeof data?.[IS_PRESSED] === 'boolean') judge(data[IS_PRESSED]);
  }, { signal });
  return () => stop.abort();
}
