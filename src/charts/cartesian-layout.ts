import { isStacked, type ChartSpec } from '@/message/readers/chart';

import { categoryMarks, crisp, niceAxis, scaleLinear, upAxisTexts } from './axes';
import { barMarks, type SeriesMark } from './bar-marks';
import type { ChartHues } from './chart-colors';
import { allWhole, categoriesOf, dipsBelowZero, readsFromZero, seriesInk, stackedTotals, valueExtent } from './chart-model';
import { areaPath, linePath, lonePath, rulesPath } from './paths';
import { acrossTextY, captionsFor, plotBox, TICK_GAP_UP, type PlotFrame } from './plot-frame';
import { stackBands } from './stack-bands';

export interface CartesianLayout extends PlotFrame {
  /** Where the categories stand, from the left. */
  centers: readonly number[];
  /** The room of one category. */
  band: number;
  strokes: readonly SeriesMark[];
  /** The values without neighbours, which no line leads to. */
  lone: readonly SeriesMark[];
  washes: readonly (SeriesMark & { opacity: number })[];
  bars: readonly SeriesMark[];
  /** The height of each series at each category; nothing for bars. */
  points: readonly (readonly (number | null)[])[];
}

const RIGHT_MARGIN = 8;
/** Lines begin and end this far inside the plot. */
const INSET = 16;

/** What a value axis from 0 must hold. Without anything to show it has a range all the same. */
export function totalsFromZero(spec: ChartSpec) {
  const { low, high } = stackedTotals(spec);
  return { low, high: low === 0 && high === 0 ? 1 : high };
}

export function layoutCartesian(
  spec: ChartSpec,
  width: number,
  height: number,
  hues: ChartHues,
  size: number,
): CartesianLayout {
  const { low, high } = readsFromZero(spec) ? totalsFromZero(spec) : (valueExtent(spec) ?? { low: 0, high: 1 });
  const axis = niceAxis(low, high, 4, allWhole(spec));
  const { marks, widest } = upAxisTexts(axis, spec, size);
  const canvas = { width, height, size };
  const plot = plotBox(spec, canvas, widest + TICK_GAP_UP, RIGHT_MARGIN);
  const { left, right, top, bottom } = plot;
  const at = scaleLinear(axis, bottom, top);

  const isBars = spec.type === 'bar';
  const names = categoriesOf(spec);
  const { centers, band } = (isBars ? slots : stations)(names.length, left, right);
  const hasBaseline = spec.type !== 'line' && dipsBelowZero(spec);
  const rules = (values: readonly number[]) =>
    rulesPath(
      values.map((value) => crisp(at(value))),
      'across',
      left,
      right,
    );

  return {
    plot,
    grid: rules(axis.ticks),
    baseline: hasBaseline ? rules([0]) : undefined,
    texts: [
      ...marks(left - TICK_GAP_UP, at),
      ...categoryMarks(names, centers, acrossTextY(plot, size), size, { min: 0, max: width }),
    ],
    captions: captionsFor(spec, plot, canvas),
    reveal: !isBars ? 'left' : hasBaseline ? 'fade' : 'up',
    centers,
    band,
    ...(isBars
      ? { strokes: [], lone: [], washes: [], bars: barMarks(spec, hues, { centers, band, at, direction: 'up' }), points: [] }
      : { ...lineMarks(spec, hues, centers, at), bars: [] }),
  };
}

/** For bars: each category takes the same room. */
function slots(count: number, left: number, right: number) {
  const band = (right - left) / Math.max(count, 1);
  return { band, centers: Array.from({ length: count }, (_, index) => left + band * (index + 0.5)) };
}

/** For lines: the first and the last category stand near the edges, a single one in the middle. */
function stations(count: number, left: number, right: number) {
  const room = Math.max(right - left - 2 * INSET, 0);
  if (count === 1) return { band: room, centers: [(left + right) / 2] };
  const band = room / Math.max(count - 1, 1);
  return { band, centers: Array.from({ length: count }, (_, index) => left + INSET + index * band) };
}

function lineMarks(spec: ChartSpec, hues: ChartHues, centers: readonly number[], at: (value: number) => number) {
  const colors = seriesInk(spec, hues);
  const bands = stackBands(spec);
  const points = bands.map((each) => each.map((band) => band && at(band.to)));
  const lines = points.map((each) => each.map((y, index) => (y === null ? null : { x: centers[index]!, y })));
  const marks = (path: (series: number) => string) =>
    lines.map((_, series) => ({ series, color: colors[series] ?? hues.other, d: path(series) }));
  const floorsOf = (series: number) => bands[series]!.map((band) => at(band?.from ?? 0));
  const opacity = isStacked(spec) ? 0.22 : 0.12;
  return {
    points,
    strokes: marks((series) => linePath(lines[series]!)),
    lone: marks((series) => lonePath(lines[series]!)),
    washes:
      spec.type === 'area'
        ? marks((series) => areaPath(lines[series]!, floorsOf(series))).map((mark) => ({ ...mark, opacity }))
        : [],
  };
}
