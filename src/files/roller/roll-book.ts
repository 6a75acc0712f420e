import { createProseState, type ProseState, type RowLook, type RowMaker } from './roller-rows';

/** The end of a text that is being written. */
export interface BodyTail {
  /** How many lines the whole text has. */
  total: number;
  lines: readonly string[];
}

export type Row = RowLook & {
  /** Its place in the roll. */
  index: number;
};

/** The rows made so far of a growing text, as far as they may still be seen. */
export interface RollBook {
  /** By index, in order. */
  rows: Map<number, Row>;
  /** How many rows have been made. */
  total: number;
  /** The first row that may be seen. */
  start: number;
  /** The next line to take, counted from 0. */
  read: number;
  prose: ProseState;
  started: boolean;
}

const SPARE_ROWS = 120;

export const keptRows = (visible: number) => visible + SPARE_ROWS;

export const createRollBook = (): RollBook => ({
  rows: new Map(),
  total: 0,
  start: 0,
  read: 0,
  prose: createProseState(),
  started: false,
});

/** Takes each line once. A line that changes later stays as it was. */
export function takeTail(book: RollBook, { total, lines }: BodyTail, visible: number, expand: RowMaker): void {
  const first = total - lines.length;
  if (first > book.read) {
    book.read = first;
    book.prose = createProseState();
  }
  for (let number = book.read; number < total; number++) {
    for (const look of expand(lines[number - first]!, number, book.prose)) {
      book.rows.set(book.total, { ...look, index: book.total });
      book.total++;
    }
    book.read = number + 1;
  }
  if (!book.started) {
    book.started = true;
    book.start = Math.max(0, book.total - 2 * visible);
  }
  const cutoff = Math.max(book.start, book.total - keptRows(visible));
  for (const index of book.rows.keys()) {
    if (index >= cutoff) break;
    book.rows.delete(index);
  }
}

export const rollRows = (book: RollBook): Row[] => [...book.rows.values()];
