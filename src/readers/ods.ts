/*
 * Reads a spreadsheet as a stream of XML pieces, without building a tree. The handlers of the scan
 * share the variables of readSheets: an opening tag resets them, text is appended to the cell in
 * hand, and a closing tag passes the cell to its row, the row to its sheet, and the sheet to the
 * list. Styles have to be met before the spans that name them, because text is raised or lowered
 * as it is read. Limits on cells, rows and sheets cut long repetitions short.
 */
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';
import { shiftedSigns, type Shift } from '@/foundation/raised-signs';

import type { Sheet, SheetsContent } from './contents';
import { CONTENT, openDocument, shiftAt } from './open-document';
import { asFarAsTimeAllows, readInTime } from './read-in-time';
import { SheetRows } from './sheet-rows';
import { scanPieces, SkipTo, type XmlAttributes } from './xml';

/** One more than is shown, so that the collector notices. */
const MOST_CELLS = LIMITS.sheetColumns + 1;
const MOST_EMPTY_CELLS = 64;
const MOST_ROWS = LIMITS.sheetRows + 2;
/**
 * An empty row that says it is repeated a million times is added twice.
 */
const MOST_EMPTY_ROWS = 2;

const ROW_END = /<\/table:table-row>/g;
const TABLE_END = /<\/table:table>/g;

/**
 * A count that is absent, zero or no number becomes 1.
 */
const countOf = (attributes: XmlAttributes, name: string) => Number(attributes.get(name)) || 1;

const isCell = (name: string) => name === 'table:table-cell' || name === 'table:covered-table-cell';

function* readSheets(bytes: Uint8Array): Generator<void, SheetsContent> {
  const sheets: Sheet[] = [];
  let clipped = false;
  let rows: SheetRows | undefined;
  let name = '';
  let cells: string[] = [];
  let rowCount = 1;
  let cellCount = 1;
  let text = '';
  let inCell = false;
  /** How deep in paragraphs the scan is, and how many of the cell it has seen. */
  let depth = 0;
  let paragraphs = 0;
  /** By the names of styles. */
  const shifts = new Map<string, Shift>();
  let style = '';
  let shift: Shift | undefined;

  const endCell = () => {
    inCell = false;
    depth = 0;
    const room = MOST_CELLS - cells.length;
    if (text !== '' && room <= 0) {
      if (rows) rows.more = true;
      return new SkipTo(ROW_END);
    }
    // With room for 3 more cells, a text repeated 10 times is pushed 3 times. Without room, an
    // empty cell pushes nothing and the scan goes on, as only a text out there means that
    // something is left out.
    const count = Math.min(cellCount, room, text === '' ? MOST_EMPTY_CELLS : Infinity);
    for (let index = 0; index < count; index++) cells.push(text);
    return undefined;
  };

  const endRow = () => {
    const count = Math.min(rowCount, cells.every((cell) => cell === '') ? MOST_EMPTY_ROWS : MOST_ROWS);
    for (let index = 0; index < count; index++) if (rows?.add(cells) === false) return new SkipTo(TABLE_END);
    return undefined;
  };

  const scan = scanPieces(openDocument(bytes).textPieces(CONTENT)!, {
    open(element, attributes) {
      if (element === 'style:style') style = attributes.get('style:name') ?? '';
      else if (element === 'style:text-properties') {
        const found = shiftAt(attributes.get('style:text-position'));
        if (found) shifts.set(style, found);
      } else if (element === 'text:span') shift = shifts.get(attributes.get('text:style-name') ?? '');
      else if (element === 'table:table') {
        // The limit is tested when a further table opens, so a file with exactly as many sheets as
        // allowed isn't clipped.
        clipped = sheets.length === LIMITS.sheets;
        if (clipped) return false;
        rows = new SheetRows();
        name = attributes.get('table:name') ?? 'Sheet';
      } else if (element === 'table:table-row') {
        // A new array, since the old one has been handed to the rows.
        cells = [];
        rowCount = countOf(attributes, 'table:number-rows-repeated');
      } else if (isCell(element)) {
        inCell = true;
        text = '';
        paragraphs = 0;
        cellCount = countOf(attributes, 'table:number-columns-repeated');
      } else if (inCell && element === 'text:p') {
        // Paragraphs "a" and "b" of one cell become "a\nb". One that lies within another starts no
        // line.
        if (depth === 0 && ++paragraphs > 1) text += '\n';
        depth++;
      } else if (depth > 0 && element === 'text:s') text += ' ';
      return undefined;
    },
    text(words) {
      // Blanks between the elements are passed over, as they lie outside paragraphs. The length is
      // tested before adding, so the last piece may go beyond the limit.
      if (depth > 0 && text.length <= LIMITS.cellText) text += shift ? shiftedSigns(shift, words) : words;
    },
    close(element) {
      if (element === 'text:span') shift = undefined;
      else if (element === 'text:p') depth = Math.max(0, depth - 1);
      else if (isCell(element)) return endCell();
      else if (element === 'table:table-row') return endRow();
      else if (element === 'table:table' && rows) {
        sheets.push(rows.sheet(name));
        rows = undefined;
      }
      return undefined;
    },
  });
  if (!(yield* asFarAsTimeAllows(scan))) {
    clipped = true;
    // The sheet that the scan was in is kept with the rows it has so far.
    if (rows) sheets.push(rows.sheet(name));
  }
  if (sheets.length === 0) throw new FileProblem('empty');
  return { view: 'sheets', sheets, clipped };
}

/** The first rows of each sheet, with the texts that its cells show. */
export const readOds = (bytes: Uint8Array) => readInTime(readSheets(bytes));
