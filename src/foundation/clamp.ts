/** The value, or the bound that it lies beyond. */
export function clamp(value: number, least = 0, most = 1): number {
  'worklet';
  return Math.min(most, Math.max(least, value));
}
