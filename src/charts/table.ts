/*
 * Turns a chart into titled columns and rows of finished text. Scatter charts get a row per dot
 * and all others a row per category; both builders return titles, rows and whether names lead, and
 * the widths are then worked out in one place. The widths are estimates from the text, so nothing
 * has to be laid out first.
 */
import type { ChartSpec } from '@/message/readers/chart';
import { formatShare } from '@/message/readers/chart-numbers';

import { categoriesOf } from './chart-model';
import { valueText } from './number-text';
import { sliceValue } from './slices';
import { textWidth } from './text-fit';

export interface TableColumn {
  title: string;
  /** It holds figures, not names. */
  numbers: boolean;
  width: number;
}

interface TableRow {
  key: string;
  cells: readonly string[];
}

export interface Table {
  columns: readonly TableColumn[];
  rows: readonly TableRow[];
}

/**
 * Marks a missing value, which a 0 would misstate.
 */
const NOTHING = '–';
export const TITLE_SIZE = 12.5;
export const CELL_SIZE = 13;
/** Of a column of names, before the room beside it. */
const WIDEST_NAMES = 224;

/** A chart as numbers, for a text scale. */
export function chartTable(spec: ChartSpec, scale: number): Table {
  const { titles, rows, names } = spec.type === 'scatter' ? dots(spec) : categories(spec);
  const columns = titles.map((title, column): TableColumn => {
    // Only a scatter chart with a single series starts with figures; otherwise the first column
    // holds names.
    const numbers = column > 0 || !names;
    const widest = rows.reduce(
      (width, { cells }) => Math.max(width, textWidth(cells[column] ?? '', CELL_SIZE * scale)),
      textWidth(title, TITLE_SIZE * scale),
    );
    // Only names are capped. At scale 1 a name of 300 gets 224 + 8 = 232 and has to fit in that,
    // while figures of 40.2 get 41 + 16 = 57 in a later column.
    const width = numbers
      ? Math.ceil(widest) + (column > 0 ? 16 : 8)
      : Math.ceil(Math.min(widest, WIDEST_NAMES * scale)) + 8;
    return { title, numbers, width };
  });
  return { columns, rows };
}

function dots(spec: ChartSpec) {
  const names = spec.series.length > 1;
  const titles = [spec.xLabel ?? 'x', spec.yLabel ?? 'y'];
  const rows = spec.series.flatMap(({ name, points = [] }, series) =>
    points.map(({ x, y }, index) => {
      const figures = [valueText(x, spec, 'x'), valueText(y, spec)];
      // The series' name leads the cells under the same condition as its title below, since cells
      // and titles are matched by their place.
      return { key: `${series}:${index}`, cells: names ? [name, ...figures] : figures };
    }),
  );
  return { titles: names ? ['Series', ...titles] : titles, rows, names };
}

function categories(spec: ChartSpec) {
  const isPie = spec.type === 'pie';
  const names = categoriesOf(spec);
  // Uses the same value per category as the pie's slices, so negative ones add nothing and the
  // shares match the drawing.
  const total = names.reduce((sum, _, index) => sum + sliceValue(spec, index), 0);
  const rows = names.map((name, index) => {
    const figures = spec.series.map(({ values }) => {
      const value = values?.[index];
      return value === null || value === undefined ? NOTHING : valueText(value, spec);
    });
    // With a total of 0 there is nothing to divide by. A negative value still shows its own figure
    // beside a share of 0.
    if (isPie) figures.push(total === 0 ? NOTHING : formatShare(sliceValue(spec, index) / total));
    return { key: String(index), cells: [name, ...figures] };
  });
  const titles = [spec.xLabel ?? '', ...spec.series.map(({ name }) => name), ...(isPie ? ['Share'] : [])];
  return { titles, rows, names: true };
}
