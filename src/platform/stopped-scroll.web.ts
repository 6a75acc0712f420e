import type * as phone from './stopped-scroll';

/** In milliseconds: a page that moves tells of it more often. */
const STILL = 80;
/** No page glides longer after a finger. What moves then does so by itself, such as a thread that follows its reply. */
const LONGEST_GLIDE = 3000;

/** Where the browser has taken a finger for its own scrolling. */
let place: Node | null = null;
let leftAt = -Infinity;
let movedAt = -Infinity;
let hasStopped = false;

const listening = { capture: true, passive: true };
addEventListener(
  'pointercancel',
  ({ pointerType, target, timeStamp }) => {
    if (pointerType !== 'touch') return;
    place = target as Node;
    leftAt = timeStamp;
  },
  listening,
);
addEventListener('touchend', ({ timeStamp }) => place && (leftAt = timeStamp), listening);
addEventListener('scroll', ({ target, timeStamp }) => (target as Node).contains(place) && (movedAt = timeStamp), listening);
addEventListener(
  'pointerdown',
  ({ timeStamp }) => {
    hasStopped = place !== null && timeStamp - leftAt < LONGEST_GLIDE && timeStamp - movedAt < STILL;
    place = null;
  },
  listening,
);

export const stoppedScroll = (() => hasStopped) satisfies typeof phone.stoppedScroll;
