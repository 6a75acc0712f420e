import type * as phone from './hold-touches';

export const MOTION_MS = 350 satisfies typeof phone.MOTION_MS;

let shield: HTMLElement | undefined;
let timer: ReturnType<typeof setTimeout> | undefined;

function makeShield(): HTMLElement {
  const made = document.createElement('div');
  made.ariaHidden = 'true';
  made.style.cssText = 'position: fixed; inset: 0; z-index: 2147483647; touch-action: none;';
  // A press on nothing would take the focus from the field that has just got it.
  made.addEventListener('mousedown', (event) => event.preventDefault());
  return made;
}

/** Lies in the topmost dialog, as nothing outside of that can be touched, or stop a touch. */
export const holdTouches = ((ms = MOTION_MS) => {
  shield ??= makeShield();
  const host = [...document.querySelectorAll('dialog:modal')].at(-1) ?? document.body;
  host.append(shield);
  clearTimeout(timer);
  timer = setTimeout(() => shield?.remove(), ms);
}) satisfies typeof phone.holdTouches;
