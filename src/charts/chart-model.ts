import { isStacked, type ChartSpec } from '@/message/readers/chart';

import { seriesColors, type ChartHues } from './chart-colors';

/** Of every plot but pies and long lists of bars. */
export const PLOT_HEIGHT = 256;
/** A pie's height, and the most that its square takes in width. */
export const PIE_SIZE = 224;
/** Between neighbouring marks. */
export const MARK_GAP = 2;
const MAX_BAR = 24;
/** How long a plot takes to draw itself in. */
export const DRAW_MS = 500;

const BAR_ROW = 32;
/** Android refuses drawings of more than 100 MB. With more rows than this they get thinner, and the plot no higher. */
const MOST_FULL_ROWS = 100;

interface Extent {
  low: number;
  high: number;
}

export const categoriesOf = ({ categories = [] }: ChartSpec) => categories;

export function plotHeight(spec: ChartSpec): number {
  if (spec.type === 'pie') return PIE_SIZE;
  if (spec.type !== 'hbar') return PLOT_HEIGHT;
  const rows = Math.min(categoriesOf(spec).length, MOST_FULL_ROWS);
  return Math.max(PLOT_HEIGHT, BAR_ROW * rows + 44 + (spec.xLabel ? 16 : 0));
}

/** Whether the value axis always holds 0. */
export const readsFromZero = ({ type }: ChartSpec) => type === 'bar' || type === 'hbar' || type === 'area';

/** How thick the bars of one category are, the gap between them, and how much they take together. */
export function barGroup(room: number, count: number, stacked: boolean) {
  const width = Math.max(room, 1);
  if (stacked || count <= 1) {
    const thick = Math.min(MAX_BAR, width);
    return { thick, gap: 0, group: thick };
  }
  const gap = width - MARK_GAP * (count - 1) >= count ? MARK_GAP : 0;
  const thick = Math.min(MAX_BAR, (width - gap * (count - 1)) / count);
  return { thick, gap, group: count * thick + (count - 1) * gap };
}

/** The values that have a category, without the gaps. */
export function plottedValues(spec: ChartSpec): number[] {
  const count = categoriesOf(spec).length;
  const plotted: number[] = [];
  for (const { values = [] } of spec.series) {
    for (let index = 0; index < Math.min(count, values.length); index += 1) {
      const value = values[index];
      if (value !== null && value !== undefined) plotted.push(value);
    }
  }
  return plotted;
}

export const dipsBelowZero = (spec: ChartSpec) => plottedValues(spec).some((value) => value < 0);

export const allWhole = (spec: ChartSpec) =>
  plottedValues(spec).every(Number.isInteger) &&
  spec.series.every(({ points = [] }) => points.every(({ y }) => Number.isInteger(y)));

export const seriesInk = ({ series }: ChartSpec, hues: ChartHues) =>
  seriesColors(
    series.map(({ name }) => name),
    hues,
  );

/** What a value axis that begins at 0 must hold. */
export function stackedTotals(spec: ChartSpec): Extent {
  const stacked = isStacked(spec);
  const total = { low: 0, high: 0 };
  for (let index = 0; index < categoriesOf(spec).length; index += 1) {
    let top = 0;
    let bottom = 0;
    for (const { values } of spec.series) {
      const value = values?.[index] ?? 0;
      if (value >= 0) top = stacked ? top + value : Math.max(top, value);
      else bottom = stacked ? bottom + value : Math.min(bottom, value);
    }
    total.high = Math.max(total.high, top);
    total.low = Math.min(total.low, bottom);
  }
  return total;
}

/** The smallest and the largest, or nothing for no numbers. */
export function extentOf(values: readonly number[]): Extent | null {
  if (values.length === 0) return null;
  let [low, high] = [Infinity, -Infinity];
  for (const value of values) {
    if (value < low) low = value;
    if (value > high) high = value;
  }
  return { low, high };
}

export const valueExtent = (spec: ChartSpec) => extentOf(plottedValues(spec));

/** How strongly a mark is drawn while one of them is focused. */
export const presence = (focus: number | null, index: number) => (focus === null || focus === index ? 1 : 0.22);
