import { clamp } from '@/foundation/clamp';

/** The finest part that sums of steps are exact to. */
const PARTS = 1_000_000;

/** The nearest step from `min` on, within the bounds. */
export function snap(raw: number, min: number, max: number, step: number): number {
  'worklet';
  const stepped = min + Math.round((raw - min) / step) * step;
  return Math.round(clamp(stepped, min, max) * PARTS) / PARTS;
}
