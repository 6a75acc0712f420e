/*
 * Turns the bytes of a workbook into sheets of plain texts, pausing between steps. The workbook
 * member, the styles and the relationships come first, as they tell which sheets there are and how
 * numbers look. Each sheet is then scanned in pieces: the scan's handlers gather finished rows,
 * and the loop around it looks up shared texts and hands the rows to SheetRows. All sheets draw on
 * one SharedStrings, which reads on only when a cell asks for a later text. Limits on sheets,
 * rows, columns and time end the reading early.
 */
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';
import { shiftedSigns, type Shift } from '@/foundation/raised-signs';

import { clipCell } from './cell-text';
import type { Sheet, SheetsContent } from './contents';
import { memberTree } from './member-tree';
import { builtInLook, lookOf, numberText, type NumberLook } from './number-looks';
import { asFarAsTimeAllows, readInTime } from './read-in-time';
import { relationshipsOf } from './relationships';
import { SheetRows } from './sheet-rows';
import { SHIFTS } from './styled-words';
import { localChildren, localName, scanPieces, SkipTo, type XmlAttributes, type XmlElement } from './xml';
import { openZip, type Archive } from './zip';

const WORKBOOK = 'xl/workbook.xml';

/** Signs that XML can't hold, such as a carriage return, are written as "_x000D_". */
const written = (text: string) =>
  text.includes('_x') ? text.replace(/_x([\da-f]{4})_/gi, (_, code: string) => String.fromCharCode(parseInt(code, 16))) : text;

/** Cells may be set piece by piece. */
class PieceLook {
  private shift: Shift | undefined;

  /**
   * A shift holds from its vertAlign until the next run, cell or shared text begins, so a raised
   * "2" doesn't raise the words after it.
   */
  note(element: string, attributes: XmlAttributes) {
    if (element === 'vertAlign') this.shift = SHIFTS.get(attributes.get('val'));
    else if (element === 'r' || element === 'c' || element === 'si') this.shift = undefined;
  }

  signs = (words: string) => (this.shift ? shiftedSigns(this.shift, words) : words);
}

/** The texts that cells share by their numbers. They are read no further than somebody asks. */
class SharedStrings {
  /**
   * A text's place here is the number that cells know it by, so empty ones must be pushed too.
   */
  private readonly texts: string[] = [];
  private readonly scan: Iterator<void, void>;

  constructor(pieces: Iterable<string>) {
    let text = '';
    let isText = false;
    // How many rPh elements are open. Words within them are no part of the cell's text.
    let readingAids = 0;
    const look = new PieceLook();
    this.scan = scanPieces(pieces, {
      open: (name, attributes) => {
        const local = localName(name);
        look.note(local, attributes);
        if (local === 'si') text = '';
        else if (local === 'rPh') readingAids++;
        else if (local === 't') isText = readingAids === 0;
      },
      close: (name) => {
        const local = localName(name);
        // Decoded only when the text is whole, so that an escape torn between two pieces is still
        // found.
        if (local === 'si') this.texts.push(clipCell(written(text)));
        else if (local === 'rPh') readingAids--;
        else if (local === 't') isText = false;
      },
      text: (words) => {
        // The length is checked before adding, so a text may run over by one piece until clipCell
        // cuts it.
        if (isText && text.length <= LIMITS.cellText) text += look.signs(words);
      },
    });
  }

  /**
   * With 3 texts read, asking for number 5 steps the scan until there are 6 or it ends. A number
   * beyond the list, or NaN, gives an empty text.
   */
  *get(index: number): Generator<void, string> {
    while (this.texts.length <= index && !this.scan.next().done) yield;
    return this.texts[index] ?? '';
  }
}

/** What each cell style makes of a number. */
function* readLooks(archive: Archive): Generator<void, NumberLook[]> {
  const styles = yield* memberTree(archive, 'xl/styles.xml');
  if (!styles) return [];
  const within = (outer: string, name: string) => localChildren(styles, outer).flatMap((element) => localChildren(element, name));
  const own = new Map<string, NumberLook>();
  // Formats inside numFmts come last, so they win over a direct child with the same id.
  for (const { attributes } of [...localChildren(styles, 'numFmt'), ...within('numFmts', 'numFmt')]) {
    own.set(attributes.get('numFmtId') ?? '', lookOf(attributes.get('formatCode') ?? ''));
  }
  // The order must stay that of the xf elements, since a cell's "s" is an index into this list.
  return within('cellXfs', 'xf').map(({ attributes }) => {
    const id = attributes.get('numFmtId') ?? '0';
    return own.get(id) ?? builtInLook(Number(id));
  });
}

interface Workbook {
  strings: SharedStrings;
  looks: readonly NumberLook[];
  is1904: boolean;
}

/** A number stands for a shared text that wasn't looked up yet. */
type Cell = string | number;

/** "AB12" is in the column 27; -1 without letters. */
function columnOf(reference: string): number {
  // Letters are digits from 1 to 26: "AB" gives 1, then 1 * 26 + 2 = 28, less one is 27. The
  // pattern also matches nothing at all, so exec never returns null here.
  let column = 0;
  for (const letter of /^[a-z]*/i.exec(reference)![0].toUpperCase()) column = column * 26 + letter.charCodeAt(0) - 64;
  return column - 1;
}

function cellOf(value: string, type: string, look: NumberLook, is1904: boolean): Cell {
  switch (type) {
    case 's':
      // Number('') would be 0 and fetch the first shared text.
      return value === '' ? '' : Number(value);
    case 'b':
      return value === '1' ? 'TRUE' : 'FALSE';
    case 'd':
      // "2024-01-05T10:30:00.000Z" becomes "2024-01-05 10:30"; seconds other than 00 stay.
      return value
        .replace('T', ' ')
        .replace(/(?:\.\d+)?Z?$/, '')
        .replace(/(:\d\d):00$/, '$1');
    case 'str':
    case 'inlineStr':
    case 'e':
      return written(value);
    default: {
      const number = Number(value);
      // A blank value would count as 0, so it is caught before numberText; what is no number is
      // shown as it stands.
      return value.trim() === '' || !Number.isFinite(number) ? value : numberText(number, look, is1904);
    }
  }
}

const ROW_END = /<\/(?:[^\s<>:]+:)?row\s*>/g;
const VALUE = /<(?:[^\s<>:]+:)?[vt][\s>]/g;

/**
 * Handlers are plain functions and can't pause, so they leave shared texts as numbers in the list
 * of read rows. The loop below resolves them, where it can yield.
 */
function* readSheet(pieces: Iterable<string>, rows: SheetRows, { strings, looks, is1904 }: Workbook): Generator<void, void> {
  /** Rows that are read, with the count of those left out before each. */
  let read: { gap: number; cells: Cell[] }[] = [];
  // The number that the next row has unless it says otherwise.
  let expected = 1;
  let gap = 0;
  let cells: Cell[] = [];
  let column = -1;
  let cell: XmlAttributes | undefined;
  let value = '';
  let isValue = false;
  let blankRows = 0;
  const pieceLook = new PieceLook();

  const scan = scanPieces(pieces, {
    open(name, attributes) {
      const local = localName(name);
      pieceLook.note(local, attributes);
      switch (local) {
        case 'row': {
          const number = Number(attributes.get('r') ?? expected);
          // If row 3 is expected and row 10 comes, the gap is 7. A number that is too low, or
          // unreadable, leaves no gap and doesn't move the count back.
          gap = number > expected ? Math.min(number - expected, LIMITS.sheetRows) : 0;
          if (number > expected) expected = number;
          cells = [];
          column = -1;
          break;
        }
        case 'c': {
          const own = columnOf(attributes.get('r') ?? '');
          // A cell without a reference stands right after the one before it.
          column = own < 0 ? column + 1 : own;
          cell = attributes;
          value = '';
          break;
        }
        case 'v':
        case 't':
          // Only words inside an open cell count; elsewhere in the sheet the same element names
          // are passed over.
          isValue = cell !== undefined;
      }
    },
    text(words) {
      if (isValue && value.length <= LIMITS.cellText) value += pieceLook.signs(words);
    },
    close(name) {
      switch (localName(name)) {
        case 'v':
        case 't':
          isValue = false;
          break;
        case 'c': {
          const type = cell?.get('t') ?? '';
          // Without a style the index is NaN, which finds nothing, so the look is plain.
          const look = looks[Number(cell?.get('s') ?? NaN)] ?? 'plain';
          cell = undefined;
          if (column <= LIMITS.sheetColumns) cells[column] = cellOf(value, type, look, is1904);
          else if (value !== '') {
            rows.more = true;
            // Cells further right aren't kept either, so the scan may leap to the end of this row.
            return new SkipTo(ROW_END);
          }
          break;
        }
        case 'row':
          expected++;
          // Skipped columns are holes in the array. Array.from visits them, so A and C alone
          // become three texts with an empty one between.
          read.push({ gap, cells: Array.from(cells, (text) => text ?? '') });
          blankRows = cells.some((text) => text !== '') ? 0 : blankRows + 1;
          // Below the last words there may be a million rows with nothing but a colour.
          if (blankRows > LIMITS.sheetRows) return new SkipTo(VALUE, `<${name}`);
      }
      return undefined;
    },
  });

  for (let isOver = false; !isOver; yield) {
    isOver = scan.next().done === true;
    for (const { gap, cells } of read) {
      const texts: string[] = [];
      // A lookup may itself read far ahead in the shared texts, hence the delegated pauses.
      for (const cell of cells) texts.push(typeof cell === 'number' ? yield* strings.get(cell) : cell);
      rows.blanks += gap;
      // Once no more rows are taken, the rest of the sheet stays unread.
      if (!rows.add(texts)) return;
    }
    read = [];
  }
}

/** The id by which a sheet is found, under whatever prefix. */
const relationshipIdOf = ({ attributes }: XmlElement) =>
  [...attributes].find(([name]) => name.endsWith(':id'))?.[1] ?? '';

function* readWorkbook(bytes: Uint8Array): Generator<void, SheetsContent> {
  const archive = openZip(bytes);
  const workbook = yield* memberTree(archive, WORKBOOK);
  if (!workbook) throw new FileProblem('damaged', 'Not an Excel workbook.');
  const date1904 = localChildren(workbook, 'workbookPr')[0]?.attributes.get('date1904');
  // Made once for the workbook, as the shared texts can be scanned only forwards. Without such a
  // member, lookups give empty texts.
  const shared: Workbook = {
    strings: new SharedStrings(archive.textPieces('xl/sharedStrings.xml') ?? []),
    looks: yield* readLooks(archive),
    is1904: date1904 === '1' || date1904 === 'true',
  };
  const relationships = relationshipsOf(archive, WORKBOOK);
  const sheets: Sheet[] = [];
  const listed = [workbook, ...localChildren(workbook, 'sheets')].flatMap((element) => localChildren(element, 'sheet'));
  for (const element of listed) {
    const relationship = relationships.get(relationshipIdOf(element));
    if (relationship?.kind !== 'worksheet' || !archive.has(relationship.target)) continue;
    // Checked only when one more readable sheet turns up, so a workbook with exactly the limit
    // isn't marked as clipped.
    if (sheets.length === LIMITS.sheets) return { view: 'sheets', sheets, clipped: true };
    const pieces = archive.textPieces(relationship.target)!;
    const rows = new SheetRows();
    const isDone = yield* asFarAsTimeAllows(readSheet(pieces, rows, shared));
    // Added even when reading was cut short, so the rows read so far are shown. Only if no sheet
    // has a row is the workbook refused as too large.
    sheets.push(rows.sheet(element.attributes.get('name') ?? 'Sheet'));
    if (isDone) continue;
    if (sheets.every(({ rows }) => rows.length === 0)) throw new FileProblem('too-large');
    return { view: 'sheets', sheets, clipped: true };
  }
  if (sheets.length === 0) throw new FileProblem('empty');
  return { view: 'sheets', sheets };
}

/** The first rows of each sheet, as their cells look. */
export const readXlsx = (bytes: Uint8Array) => readInTime(readWorkbook(bytes));
