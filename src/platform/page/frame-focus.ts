import { MOVES, PRESSES } from '../frame-manners';
import { lastKey } from './last-input';

/** Tells a frame that the person is elsewhere now; asks whether they have pressed something in it since; its answer. */
const ELSEWHERE = 'korvuElsewhere';
const ASKS = 'korvuAsks';
const IS_PRESSED = 'korvuPressed';

/** Tells a frame that the focus is back. */
const IS_BACK = 'korvuBack';

/** Who leaves by the Tab key is at the page by then, also on a busy machine. */
const TAB_MS = 1000;

/** A page that is too busy to answer has the focus no longer than this. */
const WAIT_MS = 60;
/** One that begins only now may never have heard the question. */
const PATIENCE_MS = 1000;
/** Whoever types has no hand free to press something in a page this soon. */
const TYPING_MS = 300;
/** A page may open a dialog as it begins, and so take the focus without meaning to. One that goes on taking it listens. */
const FORGIVEN = 2;
const BEGINNING_MS = 3000;

/**
 * Runs in the frame. A press in it counts for a moment, and one that the page within it has noted (`FRAME_MANNERS`). Of pages
 * further within the browser alone knows, for some seconds after each press: that tells nothing when the last one was just before.
 */
export const FOCUS_ANSWER = `
  let left = null, pressed = -Infinity, quietFrom = 0;
  const isActive = () => navigator.userActivation?.isActive ?? true;
  const press = () => void (pressed = performance.now());
  // In a page within this one, the field that had the focus still does.
  const takeUp = () => left && left.localName !== 'iframe' ? left.focus({ preventScroll: true }) : window[0]?.focus();
  const known = new WeakSet();
  for (const type of ['mousedown', 'pointerup']) addEventListener(type, press, true);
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
    if (data?.${IS_BACK}) document.hasFocus() ? takeUp() : addEventListener('focus', takeUp, { once: true });
    const now = performance.now();
    if (data?.${ELSEWHERE}) [pressed, quietFrom] = [-Infinity, isActive() ? now + 5000 : now];
    if (data?.${ASKS}) parent.postMessage({ ${IS_PRESSED}: now - pressed < 1000 || (isActive() && now > quietFrom), hasFocus: document.hasFocus() }, '*');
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
  // Not the element: that would be the active one from then on, also while another frame has the focus.
  frame.contentWindow?.focus();
  frame.contentWindow?.postMessage({ [IS_BACK]: true }, '*');
}

interface Guard {
  onThief: () => void;
  begunAt: number;
  /** How often the page has taken the focus by itself. */
  thefts: number;
  /** When it was asked whether it was pressed; null once it has answered. */
  askedAt: number | null;
  /** It has lost the focus since, and can't say that it takes it by a press. */
  isBack: boolean;
  /** It is only asked whether it has really lost the focus. */
  isCheck: boolean;
  timer?: ReturnType<typeof setTimeout>;
}

const guards = new Map<HTMLIFrameElement, Guard>();

/** Where the person is: what has the focus by their own doing or the app's. */
let place: Element | null = null;

/** Nothing has the focus for a moment while it moves into a frame. */
const MOVING_MS = 200;
let nowhereSince = Infinity;

/** The frame that was left by the Tab key, and when. */
const tabbed = { from: null as Element | null, at: -Infinity };

function settle(next: Element | null) {
  place = next;
  givenTo = null;
  // Whoever is nowhere may well have just pressed something in the page.
  if (next === document.body) return;
  for (const frame of guards.keys()) if (frame !== next) frame.contentWindow?.postMessage({ [ELSEWHERE]: true }, '*');
}

function giveBack(from: HTMLIFrameElement) {
  const { activeElement } = document;
  // The person has gone on.
  if (activeElement !== from && activeElement !== place && activeElement !== document.body) return;
  if (place instanceof HTMLIFrameElement && place.isConnected) return giveFocus(place);
  // While it is taken again and again, an element may be the active one and not get the keys.
  window.focus();
  if (!place?.isConnected || place === document.body) from.blur();
  else (place as HTMLElement).focus({ preventScroll: true });
}

const isForgiven = (guard: Guard) => ++guard.thefts <= FORGIVEN && performance.now() - guard.begunAt < BEGINNING_MS;

/** The page has the focus, and nobody knows why. */
function suspect(frame: HTMLIFrameElement, guard: Guard) {
  const now = performance.now();
  const takeBack = () => {
    guard.isBack = true;
    giveBack(frame);
  };
  if (guard.askedAt !== null && now - guard.askedAt < PATIENCE_MS) {
    if (!guard.isBack) return;
    // Too busy to answer, but not to take the focus again.
    if (isForgiven(guard)) setTimeout(takeBack);
    else judge(frame, guard, false);
    return;
  }
  Object.assign(guard, { askedAt: now, isBack: false, isCheck: false });
  frame.contentWindow?.postMessage({ [ASKS]: true }, '*');
  clearTimeout(guard.timer);
  guard.timer = setTimeout(takeBack, now - lastKey.at < TYPING_MS ? 0 : WAIT_MS);
}

function judge(frame: HTMLIFrameElement, guard: Guard, isPressed: boolean, hasFocus = true) {
  const { askedAt, isCheck } = guard;
  clearTimeout(guard.timer);
  Object.assign(guard, { askedAt: null, isCheck: false });
  if (isCheck && !hasFocus) return;
  if (isPressed) {
    if (document.activeElement === frame) settle(frame);
    else if (document.activeElement === place && lastKey.at < askedAt!) giveFocus(frame);
    return;
  }
  if (isCheck || !isForgiven(guard)) guard.onThief();
  // The browser may give the keys to a page that has just lost the focus for everybody else.
  else guard.timer = setTimeout(check, WAIT_MS, frame, guard);
  giveBack(frame);
}

function check(frame: HTMLIFrameElement, guard: Guard) {
  Object.assign(guard, { askedAt: performance.now(), isBack: false, isCheck: true });
  frame.contentWindow?.postMessage({ [ASKS]: true }, '*');
}

const lookAgain = () => look();

function look(active = document.activeElement) {
  if (active !== document.body) nowhereSince = Infinity;
  if (active === place) return;
  const now = performance.now();
  if (active === document.body) {
    nowhereSince = Math.min(nowhereSince, now);
    if (now - nowhereSince > MOVING_MS) settle(active);
    return;
  }
  const guard = active instanceof HTMLIFrameElement ? guards.get(active) : undefined;
  const isTabbed =
    (lastKey.key === 'Tab' && lastKey.target === place && now - lastKey.at < TAB_MS) ||
    (tabbed.from === place && now - tabbed.at < TAB_MS);
  if (guard && active !== givenTo && !isTabbed) suspect(active as HTMLIFrameElement, guard);
  else settle(active);
}

function hear({ source, data }: MessageEvent) {
  if (data?.[MOVES] !== undefined) {
    const { activeElement } = document;
    if (data[MOVES] === 'Tab' && activeElement instanceof HTMLIFrameElement && source === activeElement.contentWindow)
      Object.assign(tabbed, { from: activeElement, at: performance.now() });
    else {
      const [taker] = [...guards].find(([frame, { askedAt }]) => source === frame.contentWindow && askedAt === null) ?? [];
      look((data[MOVES] === 'focus' && taker) || undefined);
    }
  } else if (typeof data?.[IS_PRESSED] === 'boolean')
    for (const [frame, guard] of guards)
      if (source === frame.contentWindow && guard.askedAt !== null) judge(frame, guard, data[IS_PRESSED], data.hasFocus);
}

/** Watches while there are frames. */
let stopWatching = new AbortController();
let timer: ReturnType<typeof setInterval> | undefined;
/** On a busy machine the browser tells who is active only after all events. */
const LOOK_MS = 50;

function watch() {
  stopWatching = new AbortController();
  const { signal } = stopWatching;
  place = document.activeElement instanceof HTMLIFrameElement ? document.body : document.activeElement;
  document.addEventListener('focusin', lookAgain, { capture: true, signal });
  document.addEventListener('focusout', lookAgain, { capture: true, signal });
  window.addEventListener('blur', lookAgain, { signal });
  window.addEventListener('message', hear, { signal });
  timer = setInterval(lookAgain, LOOK_MS);
}

/**
 * A page may take the focus by itself, and with it what the person is typing: no browser keeps it from that. The focus goes back
 * to where it was, and `onThief` is to end a page at once that goes on so. To be called with a frame that runs `FOCUS_ANSWER`.
 */
export function guardTyping(frame: HTMLIFrameElement, onThief: () => void): () => void {
  if (guards.size === 0) watch();
  const guard: Guard = { onThief, begunAt: performance.now(), thefts: 0, askedAt: null, isBack: false, isCheck: false };
  guards.set(frame, guard);
  look();
  return () => {
    clearTimeout(guard.timer);
    guards.delete(frame);
    if (guards.size > 0) return;
    clearInterval(timer);
    stopWatching.abort();
  };
}
