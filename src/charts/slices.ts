/*
 * Decides which wedges a pie shows and what a legend lists. Small categories are gathered into one
 * last wedge when there are more than the colours allow. A pie's legend is made from the very same
 * slices, so its names, colours and shares agree with the drawing; other charts get one entry per
 * series.
 */
import type { ChartSpec } from '@/message/readers/chart';
import { formatShare } from '@/message/readers/chart-numbers';

import { CHART_SERIES_SLOTS, isOtherSeries, slotColor, type ChartHues } from './chart-colors';
import { categoriesOf, seriesInk } from './chart-model';
import { valueText } from './number-text';

/** One wedge of a pie. */
export interface Slice {
  key: string;
  name: string;
  value: number;
  /** Of the total, from 0 to 1. */
  share: number;
  color: string;
}

/** One entry of a legend. */
export interface KeyItem {
  key: string;
  label: string;
  color: string;
  /** Of a pie's slices only. */
  value?: string;
  share?: string;
}

/** What a category adds to its pie. */
export const sliceValue = ({ series }: ChartSpec, index: number) => Math.max(series[0]?.values?.[index] ?? 0, 0);

export function toSlices(spec: ChartSpec, hues: ChartHues): Slice[] {
  const entries = categoriesOf(spec).map((name, index) => ({ index, name, value: sliceValue(spec, index) }));
  // Negative values count as 0 here: 3, -2 and 1 give a total of 4 and shares of 0.75, 0 and 0.25.
  const total = entries.reduce((sum, { value }) => sum + value, 0);
  const slice = (key: string, name: string, value: number, color: string): Slice => ({
    key,
    name,
    value,
    share: total === 0 ? 0 : value / total,
    color,
  });
  const [first] = entries;
  // This comes before the names are looked at, so a lone category keeps its name and the solo
  // colour whatever it is called.
  if (first && entries.length === 1) return [slice('0', first.name, first.value, hues.solo)];

  const named = entries.filter(({ name }) => !isOtherSeries(name));
  const largest = [...named].sort((one, other) => other.value - one.value).slice(0, CHART_SERIES_SLOTS - 1);
  // As many named categories as slots all stay. With one more, one slot fewer is filled, so the
  // two smallest go to the rest.
  const kept = new Set(named.length > CHART_SERIES_SLOTS ? largest : named);
  // Filtering the entries instead of taking `largest` keeps the chart's own order. Colours follow
  // the place among the kept ones, while the key remains the category's index.
  const slices = entries
    .filter((entry) => kept.has(entry))
    .map(({ index, name, value }, slot) => slice(String(index), name, value, slotColor(slot, hues)));
  if (kept.size === entries.length) return slices;
  // Categories that already count as "other" by name are never kept, so they add up here with the
  // small ones into a single slice.
  const rest = entries.reduce((sum, entry) => (kept.has(entry) ? sum : sum + entry.value), 0);
  return [...slices, slice('other', 'Other', rest, hues.other)];
}

export function keyItems(spec: ChartSpec, hues: ChartHues): KeyItem[] {
  if (spec.type === 'pie') {
    return toSlices(spec, hues).map(({ key, name, color, value, share }) => ({
      key,
      label: name,
      color,
      value: valueText(value, spec),
      share: formatShare(share),
    }));
  }
  const colors = seriesInk(spec, hues);
  return spec.series.map(({ name }, index) => ({
    key: `${index}:${name}`,
    label: name,
    color: colors[index] ?? hues.other,
  }));
}
