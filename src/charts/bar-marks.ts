/*
 * Turns a chart's values into bar shapes, with the bars of a series joined into one path, for
 * upright and lying bars alike. `stackBands` gives the from and to of the pieces, `at` maps those
 * to pixels along the value axis, and the caller's centers place them along the other one. Nothing
 * is kept between calls.
 */
import { isStacked, type ChartSpec } from '@/message/readers/chart';

import type { Scale } from './axes';
import type { ChartHues } from './chart-colors';
import { barGroup, MARK_GAP, seriesInk } from './chart-model';
import { barPath } from './paths';
import { stackBands } from './stack-bands';

/** All marks of a series, as one path. */
export interface SeriesMark {
  series: number;
  color: string;
  d: string;
}

const RADIUS = 4;
/** Of a category's room. */
const SLOT = 0.76;

interface BarPlaces {
  centers: readonly number[];
  /** The room of one category. */
  band: number;
  /** Of the value axis. */
  at: Scale;
  direction: 'up' | 'across';
}

export function barMarks(spec: ChartSpec, hues: ChartHues, { centers, band, at, direction }: BarPlaces): SeriesMark[] {
  const colors = seriesInk(spec, hues);
  const stacked = isStacked(spec);
  const { thick, gap, group } = barGroup(band * SLOT, spec.series.length, stacked);
  const [ahead, back] = direction === 'up' ? (['top', 'bottom'] as const) : (['right', 'left'] as const);

  return stackBands(spec).map((bands, series) => {
    const bars = bands.map((piece, index) => {
      if (!piece || piece.from === piece.to) return '';
      // Stacked pieces share one place. Side by side, with thick 10, gap 2, group 22 and a center
      // of 50, series 0 starts at 39 and series 1 at 51.
      const beside = centers[index]! - group / 2 + (stacked ? 0 : series * (thick + gap));
      const [near, far] = [at(piece.from), at(piece.to)];
      const full = Math.abs(far - near);
      // The pieces within a stack stand apart.
      const cut = piece.outer ? 0 : Math.min(MARK_GAP, full);
      // The cut comes off the end at `to`, whichever way the pixels run: from 200 to 100 with a
      // cut of 2 gives start 102 and length 98.
      const start = far < near ? far + cut : near;
      const length = full - cut;
      const side = !piece.outer ? null : piece.to > piece.from ? ahead : back;
      return direction === 'up'
        ? barPath(beside, start, thick, length, side, RADIUS)
        : barPath(start, beside, length, thick, side, RADIUS);
    });
    return { series, color: colors[series] ?? hues.other, d: bars.join('') };
  });
}
