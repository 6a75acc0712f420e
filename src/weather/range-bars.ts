import { clamp } from '@/foundation/clamp';

/** In per cent of the track. */
export interface RangeBar {
  start: number;
  width: number;
}

const NARROWEST = 6;

/** Where each day's temperatures lie within those of all days. */
export function rangeBars(days: readonly { min: number; max: number }[]): RangeBar[] {
  const lowest = Math.min(...days.map(({ min }) => min));
  const span = Math.max(Math.max(...days.map(({ max }) => max)) - lowest, 1);
  return days.map(({ min, max }) => {
    const width = Math.max(((max - min) / span) * 100, NARROWEST);
    return { width, start: clamp(((min - lowest) / span) * 100, 0, 100 - width) };
  });
}
