import { isStacked, type ChartSpec } from '@/message/readers/chart';

import { categoriesOf } from './chart-model';

/** The stretch of value that a bar or an area covers. */
interface StackBand {
  from: number;
  to: number;
  /** It ends its stack, away from 0. */
  outer: boolean;
}

/** For each series a band for each category, and none where it has no value. */
export function stackBands(spec: ChartSpec): (StackBand | null)[][] {
  const stacked = isStacked(spec);
  const count = categoriesOf(spec).length;
  const bands = spec.series.map(() => new Array<StackBand | null>(count).fill(null));
  for (let index = 0; index < count; index += 1) {
    let [above, below] = [0, 0];
    let [lastAbove, lastBelow]: (StackBand | null)[] = [null, null];
    for (const [at, { values }] of spec.series.entries()) {
      const value = values?.[index];
      if (value === null || value === undefined) continue;
      const from = !stacked ? 0 : value >= 0 ? above : below;
      const band = { from, to: from + value, outer: !stacked };
      bands[at]![index] = band;
      if (value >= 0) above = band.to;
      else below = band.to;
      if (value > 0) lastAbove = band;
      if (value < 0) lastBelow = band;
    }
    for (const band of [lastAbove, lastBelow]) if (band) band.outer = true;
  }
  return bands;
}
