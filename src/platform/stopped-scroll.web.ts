import type * as phone from './stopped-scroll';

/** In milliseconds: a page that moves tells of it more often. */
const STILL = 80;

let movedAt = -Infinity;
let hasStopped = false;

addEventListener('scroll', ({ timeStamp }) => (movedAt = timeStamp), { capture: true, passive: true });
addEventListener(
  'pointerdown',
  ({ pointerType, timeStamp }) => (hasStopped = pointerType === 'touch' && timeStamp - movedAt < STILL),
  { capture: true, passive: true },
);

export const stoppedScroll = (() => hasStopped) satisfies typeof phone.stoppedScroll;
