import { attr } from './attributes';
import { copiedWords } from './copy-words';
import { interpolate } from './expressions/interpolate';
import { listIn, plottedIn } from './expressions/read-values';
import type { BlockScope } from './scope';
import { tableRows } from './table-rows';
import { elementsOf, type UiElement } from './ui-node';
import { formatValue, type UiValue } from './ui-values';

export function sayTable({ children }: UiElement, scope: BlockScope): string {
  const rows = tableRows(children);
  const header = rows[0]?.cells.every(({ heading }) => heading) ?? false;
  return tableOf(
    rows.map(({ cells }) => cells.map(({ nodes }) => copiedWords(nodes, scope))),
    header && rows[0]!.cells.length > 0,
  );
}

/** The numbers that a chart shows. */
export function sayChart({ attrs, children }: UiElement, scope: BlockScope): string {
  const read = (text: string | undefined) => text && interpolate(text, scope);
  const valuesOf = (each: UiElement['attrs']) => plottedIn(attr(each, 'values', 'data'), scope);
  const written = elementsOf(children, 'series');
  const series =
    written.length > 0
      ? written.map(({ attrs: own }, index) => ({
          name: read(attr(own, 'name', 'label', 'title')) ?? `Series ${index + 1}`,
          values: valuesOf(own),
        }))
      : [{ name: 'Value', values: valuesOf(attrs) }];
  const cell = (value: UiValue) => (value === undefined ? '' : formatValue(value));
  const rows = listIn(attr(attrs, 'labels', 'categories', 'x'), scope).map((category, index) => [
    cell(category),
    ...series.map(({ values }) => cell(values[index])),
  ]);
  return tableOf([['', ...series.map(({ name }) => name)], ...rows], true);
}

function tableOf(rows: readonly (readonly string[])[], header: boolean): string {
  if (rows.length === 0) return '';
  const count = Math.max(...rows.map(({ length }) => length));
  const write = (cells: readonly string[]) =>
    // A line feed would end the row.
    `| ${Array.from({ length: count }, (_, index) => (cells[index] ?? '').replace(/\s*\n\s*/g, ' ')).join(' | ')} |`;
  const [head = [], ...body] = header ? rows : [[], ...rows];
  return [write(head), write(Array<string>(count).fill('---')), ...body.map(write)].join('\n');
}
