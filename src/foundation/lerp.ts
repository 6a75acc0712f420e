/** The value at a share of the way between two others. */
export function lerp(from: number, to: number, at: number): number {
  'worklet';
  return from + (to - from) * at;
}
