import { lineAt } from '@/foundation/fences';

/** Where tables are not read as they are meant. */

/** The row below the head of a table, also in lists and quotes. */
const BELOW_HEAD = /^[ \t>]*(?:\|[ \t]*)?:?-+:?[ \t]*(?:\|[ \t:|-]*)?$/gm;

/** What may stand before the first bar of a row that begins with one. */
const ROW_PLACE = /^[ \t>]*(?:(?:[-*+]|\d{1,9}[.)])[ \t]+)*$/;

const CODE = /(?<![`\\])(`+)(?!`).*?(?<!`)\1(?!`)/g;
const asLetters = (code: string) => 'x'.repeat(code.length);

/** The bars between the cells of a row. Those in code are none. */
const barsOf = (row: string) => Array.from(row.replace(CODE, asLetters).matchAll(/(?<!\\)\|/g), ({ index }) => index);

/** How many cells a row has, and the bars between them. */
function cellsOf(row: string) {
  const bars = barsOf(row);
  const isLed = bars.length > 0 && ROW_PLACE.test(row.slice(0, bars[0]));
  const isEnded = bars.length > (isLed ? 1 : 0) && !row.slice(bars.at(-1)! + 1).trim();
  const between = bars.slice(isLed ? 1 : 0, isEnded ? -1 : undefined);
  return { count: between.length + 1, between };
}

export const countCells = (row: string) => cellsOf(row).count;

const barCount = (row: string) => row.split('|').length;

/** The bars of tables that part no cells: those in code, and those behind the last column, whose words belong to it. */
export function* barsAmongWords(source: string): Generator<number> {
  if (!source.includes('|')) return;
  let start = 0;
  for (const { 0: marks, index: below } of source.matchAll(BELOW_HEAD)) {
    if (below === 0 || below < start || !marks.includes('|')) continue;
    const head = source.slice(source.lastIndexOf('\n', below - 2) + 1, below - 1);
    const most = Math.max(barCount(head), barCount(marks));
    const columns = Math.max(countCells(head), countCells(marks));
    start = below - 1 - head.length;
    for (let row = head; start < source.length && row.trim(); row = lineAt(source, start).line) {
      if (start !== below && (row.includes('`') || barCount(row) > most)) {
        const bars = new Set(barsOf(row));
        for (const bar of cellsOf(row).between.slice(columns - 1)) bars.delete(bar);
        for (const { index } of row.matchAll(/(?<!\\)\|/g)) if (!bars.has(index)) yield start + index;
      }
      start += row.length + 1;
    }
  }
}

/** Where the last cell of a row begins that is still being written, with code in it that has yet to end. */
export function lastCell(row: string): number {
  const bars = barsOf(row);
  const code = /(?<![`\\])(`+)(?!`)[^]*$/.exec(row.replace(CODE, asLetters))?.index ?? row.length;
  return (bars.findLast((bar) => bar < code) ?? -1) + 1;
}
