/*
 * Works out where the parts of a chart with lying bars go, with the names at the left and the
 * values running to the right. The order follows what depends on what: the fitted names set the
 * left margin, the margin gives the plot box, and the box gives the value scale `at`, which rules
 * and bars then share. The component in `bars-across-plot.tsx` draws the result.
 */
import type { ChartSpec } from '@/message/readers/chart';

import { acrossAxis, baselineFor, crisp } from './axes';
import { barMarks, type SeriesMark } from './bar-marks';
import { totalsFromZero } from './cartesian-layout';
import type { ChartHues } from './chart-colors';
import { allWhole, categoriesOf, dipsBelowZero } from './chart-model';
import { rulesPath } from './paths';
import { acrossTextY, captionsFor, plotBox, type PlotFrame } from './plot-frame';
import { fitNames } from './text-fit';

interface BarsAcrossLayout extends PlotFrame {
  /** Where the rows stand, from the top. */
  centers: readonly number[];
  /** The height of one row. */
  band: number;
  bars: readonly SeriesMark[];
}

/** Of the width. */
const MOST_FOR_NAMES = 0.4;
const NAME_GAP = 10;
const NAME_MARGIN = 8;
const RIGHT_MARGIN = 20;
/** In font sizes. In thinner rows names would touch, so only some are written. */
const NAME_LINE = 1.2;

export function layoutBarsAcross(
  spec: ChartSpec,
  width: number,
  height: number,
  hues: ChartHues,
  size: number,
): BarsAcrossLayout {
  const names = categoriesOf(spec);
  const { room, fitted } = fitNames(names, width * MOST_FOR_NAMES, size);
  const canvas = { width, height, size };
  const plot = plotBox(spec, canvas, room + NAME_GAP + NAME_MARGIN, RIGHT_MARGIN);
  const { left, right, top, bottom } = plot;
  const { axis, at, marks } = acrossAxis(spec, {
    ...totalsFromZero(spec),
    whole: allWhole(spec),
    left,
    right,
    y: acrossTextY(plot, size),
    size,
    bounds: { min: 0, max: width },
  });

  // The divisor is at least 1, so a chart without categories gets one band of full height and no
  // centers. With top 0, bottom 200 and 4 names a band is 50 and the centers are 25, 75, 125 and
  // 175.
  const band = (bottom - top) / Math.max(names.length, 1);
  const centers = names.map((_, index) => top + band * (index + 0.5));
  // At size 11 a name needs 13.2. In rows of 5 that is 2.64 rows, rounded up to 3, so names 0, 3,
  // 6 and so on are written.
  const stride = Math.ceil((NAME_LINE * size) / band);
  const rules = (values: readonly number[]) =>
    rulesPath(
      values.map((value) => crisp(at(value))),
      'up',
      top,
      bottom,
    );
  const hasBaseline = dipsBelowZero(spec);

  return {
    plot,
    grid: rules(axis.ticks),
    baseline: hasBaseline ? rules([0]) : undefined,
    texts: [
      ...fitted.flatMap((text, index) =>
        index % stride === 0
          ? [{ x: left - NAME_GAP, y: baselineFor(centers[index]!, size), text, anchor: 'end' as const }]
          : [],
      ),
      ...marks,
    ],
    captions: captionsFor(spec, plot, canvas),
    reveal: hasBaseline ? 'fade' : 'left',
    centers,
    band,
    bars: barMarks(spec, hues, { centers, band, at, direction: 'across' }),
  };
}
