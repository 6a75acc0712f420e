import { lastPress } from './page/last-input';
import type * as phone from './stopped-scroll';

/** In milliseconds: a page that moves tells of it more often. */
const STILL = 80;
/** No page glides longer after a finger. What moves then does so by itself, such as a thread that follows its reply. */
const LONGEST_GLIDE = 3000;

/** The press that the browser has taken last for its own scrolling. */
const taken = { at: NaN, target: null as Node | null, leftAt: -Infinity, movedAt: -Infinity };
const isLatest = () => taken.at === lastPress.at;

const listening = { capture: true, passive: true };
addEventListener(
  'pointercancel',
  ({ pointerType, target, timeStamp }) => {
    if (pointerType === 'touch') Object.assign(taken, { at: lastPress.at, target, leftAt: timeStamp });
  },
  listening,
);
addEventListener('touchend', ({ timeStamp }) => isLatest() && (taken.leftAt = timeStamp), listening);
addEventListener(
  'scroll',
  ({ target, timeStamp }) => {
    if (isLatest() && (target as Node).contains(taken.target)) taken.movedAt = timeStamp;
  },
  listening,
);

export const stoppedScroll = (() => {
  const { at, before } = lastPress;
  return taken.at === before && at - taken.leftAt < LONGEST_GLIDE && at - taken.movedAt < STILL;
}) satisfies typeof phone.stoppedScroll;
