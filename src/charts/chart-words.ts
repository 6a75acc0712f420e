/*
 * Puts a chart into one string: the title and kind first, then a part for each series, joined by
 * full stops. Short charts have every value told with its category, while long ones and scatter
 * charts give only the range of each series.
 */
import type { ChartSpec } from '@/message/readers/chart';

import { categoriesOf, extentOf } from './chart-model';
import { valueText } from './number-text';

const KINDS: Record<ChartSpec['type'], string> = {
  line: 'line chart',
  area: 'area chart',
  bar: 'bar chart',
  hbar: 'bar chart',
  scatter: 'scatter chart',
  pie: 'pie chart',
};

/** More of them are told by where they begin and end. */
const MOST_VALUES = 6;

/** What a chart shows, for somebody who can't see it. Its table has every number. */
export function chartWords(spec: ChartSpec): string {
  const names = categoriesOf(spec);
  const isShort = names.length <= MOST_VALUES && spec.type !== 'scatter';
  const across = !isShort && names.length > 0 ? `, ${names[0]} to ${names.at(-1)}` : '';
  const series = spec.series.map(({ name, values = [], points = [] }) => {
    // A series named like the chart would repeat the title just spoken.
    const start = name === spec.title ? '' : `${name}: `;
    const told = (value: number) => valueText(value, spec);
    if (isShort) {
      const figures = names.flatMap((category, index) => {
        const value = values[index];
        // A gap takes its category with it: 1, null, 3 becomes "C1 1, C3 3".
        return value === null || value === undefined ? [] : `${category} ${told(value)}`;
      });
      return start + figures.join(', ');
    }
    // Either list may be empty, as both default to []. With no numbers in either, the name stands
    // alone.
    const extent = extentOf([...values.filter((value) => value !== null), ...points.map(({ y }) => y)]);
    return extent ? `${start}between ${told(extent.low)} and ${told(extent.high)}` : name;
  });
  return [`${spec.title}, ${KINDS[spec.type]}${across}`, ...series].join('. ');
}
