import { advance, headFor, startState } from '../../src/reply/live-mark/engine';
import { blurGrain, drawFrame } from '../../src/reply/live-mark/frame';
import { timeOf } from './timing';

const SPIN_MS = 756;
const FRAME_MS = 8;
const GRAIN = blurGrain(60);

const spinning = headFor(startState('logo'), 'dots', 0, false);
const ring = advance(spinning, SPIN_MS);

export const cases = {
  'the live mark spinning, frame by frame'() {
    const frames = Array.from({ length: SPIN_MS / FRAME_MS }, (_, frame) => frame * FRAME_MS);
    const times = frames.map((now) => timeOf(() => drawFrame(spinning, now, false, GRAIN)).total);
    return { Korvu: { total: times.reduce((sum, time) => sum + time, 0), worst: Math.max(...times) } };
  },
  'the live mark on its ring, one frame': () => ({ Korvu: timeOf(() => drawFrame(ring, 1700, false, GRAIN)) }),
};
