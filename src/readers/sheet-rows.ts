import { LIMITS } from '@/foundation/file-kinds/limits';

import { clipCell } from './cell-text';
import type { Sheet } from './contents';

/** With the header. */
const MOST_ROWS = LIMITS.sheetRows + 1;

/** Gathers the rows of a sheet, up to what a preview holds. */
export class SheetRows {
  readonly rows: string[][] = [];
  /** Rows or cells were left out. */
  more = false;
  /** Blank rows since the last one that was taken. They only count when another follows. */
  blanks = 0;

  private get isFull() {
    return this.rows.length > MOST_ROWS;
  }

  /** Gives whether more rows are wanted. */
  add(cells: readonly string[]): boolean {
    const length = cells.findLastIndex((cell) => cell !== '') + 1;
    if (length === 0) {
      this.blanks++;
      return true;
    }
    if (this.rows.length > 0) for (; this.blanks > 0 && !this.isFull; this.blanks--) this.rows.push([]);
    this.blanks = 0;
    if (this.isFull) {
      this.more = true;
      return false;
    }
    if (length > LIMITS.sheetColumns) this.more = true;
    this.rows.push(cells.slice(0, Math.min(length, LIMITS.sheetColumns)).map(clipCell));
    return true;
  }

  sheet(name: string): Sheet {
    return { name, rows: this.rows.slice(0, MOST_ROWS), more: this.more || this.rows.length > MOST_ROWS };
  }
}
