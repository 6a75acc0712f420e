/** The teeth that a pull passes on its way to the threshold, as shares of it. They crowd together and firm up. */
const DETENTS = [0.12, 0.34, 0.52, 0.67, 0.79, 0.88, 0.95];
const FIRM_FROM = 0.67;

/** A pull that was drawn this far in turns into a new chat. */
export function pullThreshold(width: number): number {
  'worklet';
  return 0.3 * width;
}

function highestDetent(pull: number, threshold: number): number {
  'worklet';
  return DETENTS.findLast((detent) => pull >= detent * threshold) ?? 0;
}

/** What a finger feels as it moves the pull: at most one cue, for the highest tooth it passed. */
export function pullFeedback(from: number, to: number, threshold: number): 'commit' | 'firm' | 'soft' | null {
  'worklet';
  if (from >= threshold) return to < threshold ? 'soft' : null;
  if (to >= threshold) return 'commit';
  const passed = highestDetent(to, threshold);
  if (passed <= highestDetent(from, threshold)) return null;
  return passed >= FIRM_FROM ? 'firm' : 'soft';
}
