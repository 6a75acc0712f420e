/*
 * Works out where all parts of a scatter chart lie on a canvas of a given size. The steps depend
 * on each other: the texts of the upright axis decide how much room the plot leaves beside it, and
 * only the finished plot box gives both scales their ends. Each dot then comes out twice, within
 * one path per series for drawing and as a target that a finger can pick.
 */
import type { ChartSpec } from '@/message/readers/chart';

import { acrossAxis, crisp, niceAxis, scaleLinear, upAxisTexts } from './axes';
import type { SeriesMark } from './bar-marks';
import type { ChartHues } from './chart-colors';
import { extentOf, seriesInk } from './chart-model';
import { dotPath, rulesPath, type Point } from './paths';
import { acrossTextY, captionsFor, plotBox, TICK_GAP_UP, type PlotFrame } from './plot-frame';

export const DOT_RADIUS = 4;
const RIGHT_MARGIN = 20;

/** The centre of a dot, and which point it shows. */
interface DotTarget extends Point {
  series: number;
  index: number;
}

interface ScatterLayout extends PlotFrame {
  dots: readonly SeriesMark[];
  targets: readonly DotTarget[];
}

export function layoutScatter(
  spec: ChartSpec,
  width: number,
  height: number,
  hues: ChartHues,
  size: number,
): ScatterLayout {
  const points = spec.series.flatMap((series) => series.points ?? []);
  // Without points the range is 0 to 1, so the axes still have a length to divide. `every` holds
  // for an empty list, which makes that range a whole one.
  const rangeOf = (values: readonly number[]) => ({
    ...(extentOf(values) ?? { low: 0, high: 1 }),
    whole: values.every(Number.isInteger),
  });
  const up = rangeOf(points.map(({ y }) => y));
  const axis = niceAxis(up.low, up.high, 4, up.whole);
  const { marks, widest } = upAxisTexts(axis, spec, size);
  const canvas = { width, height, size };
  const plot = plotBox(spec, canvas, widest + TICK_GAP_UP, RIGHT_MARGIN);
  const { left, right, top, bottom } = plot;
  // Bottom comes before top because y grows downwards on the screen while values grow upwards.
  const at = scaleLinear(axis, bottom, top);
  const across = acrossAxis(spec, {
    ...rangeOf(points.map(({ x }) => x)),
    left,
    right,
    y: acrossTextY(plot, size),
    size,
    bounds: { min: 0, max: width },
  });

  const colors = seriesInk(spec, hues);
  // A series without points keeps an empty list here. Dropping it would shift the later ones,
  // whose place picks their colour below. `index` counts within its own series.
  const targets = spec.series.map((each, series) =>
    (each.points ?? []).map(({ x, y }, index) => ({ x: across.at(x), y: at(y), series, index })),
  );
  return {
    plot,
    grid: rulesPath(
      axis.ticks.map((tick) => crisp(at(tick))),
      'across',
      left,
      right,
    ),
    texts: [
      ...marks(left - TICK_GAP_UP, at),
      ...across.marks,
    ],
    captions: captionsFor(spec, plot, canvas),
    reveal: 'left',
    dots: targets.map((dots, series) => ({
      series,
      color: colors[series] ?? hues.other,
      d: dots.map(({ x, y }) => dotPath(x, y, DOT_RADIUS)).join(''),
    })),
    targets: targets.flat(),
  };
}
