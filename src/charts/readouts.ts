/*
 * Builds the text of the card that is shown for a picked place, as a title with lines of label and
 * value. Plots along categories get one line for each series that has a value there, dots get
 * their two coordinates. Every figure passes through `valueText`, so the chart's own number format
 * applies. A dot that does not exist gives null, whereas a category without values still gives a
 * card with no lines.
 */
import { isStacked, type ChartSpec } from '@/message/readers/chart';

import { categoriesOf } from './chart-model';
import { valueText } from './number-text';

/** What the card beside a finger says. */
export interface Readout {
  title: string;
  lines: readonly ReadoutLine[];
  /** The lines show their colours. */
  keyed: boolean;
}

interface ReadoutLine {
  key: string;
  label: string;
  value: string;
  color?: string;
}

export function categoryReadout(spec: ChartSpec, index: number, colors: readonly string[]): Readout {
  const lines: ReadoutLine[] = [];
  let total = 0;
  for (const [series, { name, values }] of spec.series.entries()) {
    const value = values?.[index];
    // Only a missing value is skipped; 0 keeps its line. Key and colour therefore go by the
    // series' place, not by the line's.
    if (value === null || value === undefined) continue;
    total += value;
    lines.push({ key: `s${series}`, label: name, value: valueText(value, spec), color: colors[series] });
  }
  const keyed = lines.length > 1;
  if (keyed && isStacked(spec)) {
    // As the pieces lie on each other.
    lines.reverse();
    // Added after the turn, so it stays last: stacked values 3 and 5 read 5, 3, Total 8.
    lines.push({ key: 'total', label: 'Total', value: valueText(total, spec) });
  }
  return { title: categoriesOf(spec)[index] ?? '', lines, keyed };
}

export function dotReadout(spec: ChartSpec, series: number, index: number): Readout | null {
  const { name = '', points } = spec.series[series] ?? {};
  const point = points?.[index];
  if (!point) return null;
  const lines = [
    { key: 'x', label: spec.xLabel ?? 'x', value: valueText(point.x, spec, 'x') },
    { key: 'y', label: spec.yLabel ?? 'y', value: valueText(point.y, spec) },
  ];
  return { title: name, lines, keyed: false };
}
