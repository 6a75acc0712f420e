import type * as phone from './hold-touches';

export const MOTION_MS = 350 satisfies typeof phone.MOTION_MS;

export const NEAR = 24 satisfies typeof phone.NEAR;

/**
 * No frame counts for more. On a busy page the time would else be up before the screen shows what the first tap did, and
 * people tap again.
 */
const LONGEST_FRAME_MS = 50;

let pressedAt = 0;
addEventListener('pointerdown', ({ clientY }) => (pressedAt = clientY), { capture: true, passive: true });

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
    const ground = [...document.querySelectorAll('dialog:modal')].at(-1) ?? document.body;
    (ground.querySelector(':scope > [popover]') ?? ground).append(shield);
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
  holdRow(MOTION_MS, { top: `${pressedAt - NEAR}px`, height: `${2 * NEAR}px` })) satisfies typeof phone.holdTouchesHere;

/** The shield does it here. */
export const touchGate: Partial<typeof phone.touchGate> = {};
