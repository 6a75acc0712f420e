import { CONTROLS } from './page/controls';
import { topCover } from './page/keys';
import { lastKey, lastPress, notePress } from './page/last-input';
import type * as phone from './taps';

export const MOTION_MS = 350 satisfies typeof phone.MOTION_MS;

export const NEAR = 24 satisfies typeof phone.NEAR;

/**
 * No frame counts for more. On a busy page the time would else be up before the screen shows what the first tap did, and
 * people tap again.
 */
const LONGEST_FRAME_MS = 50;

function makeShield(): HTMLElement {
  const made = document.createElement('div');
  made.ariaHidden = 'true';
  made.style.cssText = 'position: fixed; inset: 0; z-index: 2147483647; touch-action: none; pointer-events: auto;';
  // A press on nothing would take the focus from the field that has just got it.
  made.addEventListener('mousedown', (event) => event.preventDefault());
  return made;
}

/** Lies in the topmost dialog, or in the call that lies over it, as nothing beneath can stop a touch. */
function createHold() {
  let shield: HTMLElement | undefined;
  let frame = 0;
  return (ms: number, place: { top: string; height: string }) => {
    shield ??= makeShield();
    Object.assign(shield.style, place);
    const ground = topCover()?.closest('dialog') ?? document.body;
    (ground.querySelector(':scope > div[popover]') ?? ground).append(shield);
    cancelAnimationFrame(frame);
    let left = ms;
    const follow = (before: number) => {
      frame = requestAnimationFrame((now) => {
        left -= Math.min(now - before, LONGEST_FRAME_MS);
        if (left > 0) follow(now);
        else shield?.remove();
      });
    };
    frame = requestAnimationFrame(follow);
  };
}

const holdAll = createHold();
const holdRow = createHold();

export const holdTouches = ((ms = MOTION_MS) => holdAll(ms, { top: '0', height: 'auto' })) satisfies typeof phone.holdTouches;

export const holdTouchesHere = (() =>
  holdRow(MOTION_MS, { top: `${lastPress.y - NEAR}px`, height: `${2 * NEAR}px` })) satisfies typeof phone.holdTouchesHere;

/** The shield does it here. */
export const touchGate: Partial<typeof phone.touchGate> = {};

/** The press that is on: what a finger came down on, and whether a gesture has had it. */
let press = { touched: null as Element | null, isSpent: false };

export const ignoreRelease = (() => void (press.isSpent = true)) satisfies typeof phone.ignoreRelease;

export const isByKey = (() => lastKey.at > lastPress.at) satisfies typeof phone.isByKey;

let openThing: { view: unknown; close: () => void } | null = null;

export const closeByTouchBeside = ((view, close) => {
  const mine = { view, close };
  openThing = mine;
  return () => {
    if (openThing === mine) openThing = null;
  };
}) satisfies typeof phone.closeByTouchBeside;

function closesThing({ target }: PointerEvent): boolean {
  const thing = openThing;
  if (!thing || (thing.view as Element).contains(target as Element)) return false;
  openThing = null;
  thing.close();
  return true;
}

/** What lies under a press: a control, or else the ground. */
const pressed = ({ target }: Event) => (target instanceof Element ? (target.closest(CONTROLS) ?? target) : null);

const nameOf = (control: Element) => control.ariaLabel ?? control.textContent;

/** Whether a click on one control belongs to a touch that began on the other. */
function isSame(touched: Element, clicked: Element): boolean {
  if (touched.contains(clicked) || clicked.contains(touched)) return true;
  // Browsers forgive a finger that lands beside a control. A control may have been drawn anew.
  return touched.isConnected ? !touched.matches(CONTROLS) : nameOf(touched) === nameOf(clicked);
}

/** Chrome clicks what lies under the finger as it is lifted, which may have come there only meanwhile. */
function hasSlipped(event: Event): boolean {
  const [touched, clicked] = [press.touched, pressed(event)];
  return touched !== null && clicked !== null && !isSame(touched, clicked);
}

const COVERED_TOP = 'data-covered-top';

export const coveredTop = ((height) => ({ dataSet: { coveredTop: height } }) as ReturnType<typeof phone.coveredTop>) satisfies typeof phone.coveredTop;

function isCovered({ target, clientY }: PointerEvent): boolean {
  const view = target instanceof Element ? target.closest(`[${COVERED_TOP}]`) : null;
  return view !== null && clientY < view.getBoundingClientRect().top + Number(view.getAttribute(COVERED_TOP));
}

/** Why a click doesn't count. */
const REASONS: ((event: PointerEvent) => boolean)[] = [() => press.isSpent, hasSlipped, isCovered];

/** Keys and the app itself click, too. */
const isByHand = ({ detail, pointerType }: PointerEvent) => detail !== 0 || Boolean(pointerType);

function onPointerDown(event: PointerEvent) {
  notePress(event);
  press = { touched: event.pointerType === 'touch' ? pressed(event) : null, isSpent: closesThing(event) };
}

function onClick(event: PointerEvent) {
  if (!isByHand(event)) return;
  const isDropped = REASONS.some((applies) => applies(event));
  // A press clicks once. What follows comes from the label of a field.
  press = { touched: null, isSpent: false };
  if (!isDropped) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}

// Pages are also drawn where there is no window.
if (typeof window !== 'undefined') {
  window.addEventListener('pointerdown', onPointerDown, { capture: true, passive: true });
  window.addEventListener('click', onClick, true);
}
