import { advance, headFor, startState } from '../../src/reply/live-mark/engine';
import { blurGrain, drawFrame } from '../../src/reply/live-mark/frame';
import { timeGrowing, timeOf } from './timing';

const SPIN_MS = 756;
const FRAME_MS = 8;
const GRAIN = blurGrain(60);

const spinning = headFor(startState('logo'), 'dots', 0, false);
const ring = advance(spinning, SPIN_MS);
const frames = Array.from({ length: SPIN_MS / FRAME_MS }, (_, frame) => frame * FRAME_MS);

export const cases = {
  'the live mark spinning, frame by frame': () => ({
    Korvu: timeGrowing(frames, () => (now) => drawFrame(spinning, now, false, GRAIN)),
  }),
  'the live mark on its ring, one frame': () => ({ Korvu: timeOf(() => drawFrame(ring, 1700, false, GRAIN)) }),
};
