import { clamp } from '@/foundation/clamp';

/** The share of its way that a critically damped spring has gone at `x`, in units of its own time. */
function springStep(x: number) {
  'worklet';
  return 1 - (1 + x) * Math.exp(-x);
}

const SPAN = 9.6;
const COVERED = springStep(SPAN);
const SPAN_ACROSS = 24;
const COVERED_ACROSS = springStep(SPAN_ACROSS);
const CLOCK_STEPS = 14;
/** The progress over which a message's bubble appears behind its words. */
const FILL_FROM = 0.72;
const FILL_TO = 0.98;

/** From a share of the time to the progress of a flight. */
export function flightEase(time: number): number {
  'worklet';
  // The clock of the first frame may be a little behind the start.
  return springStep(SPAN * Math.max(0, time)) / COVERED;
}

/** The sideways way of a flight at a progress: it runs ahead, so that the words are soon above their place. */
export function flightAcross(progress: number): number {
  'worklet';
  if (progress <= 0) return 0;
  if (progress >= 1) return 1;
  let before = 0;
  let after = 1;
  for (let step = 0; step < CLOCK_STEPS; step += 1) {
    const middle = (before + after) / 2;
    if (flightEase(middle) < progress) before = middle;
    else after = middle;
  }
  return Math.min(1, springStep((SPAN_ACROSS * (before + after)) / 2) / COVERED_ACROSS);
}

/** The opacity of a flying message's bubble. */
export function flightFill(progress: number): number {
  'worklet';
  const share = clamp((progress - FILL_FROM) / (FILL_TO - FILL_FROM));
  return share * share * (3 - 2 * share);
}
