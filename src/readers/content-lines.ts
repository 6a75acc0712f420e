/*
 * Turns the text of calendars and contact cards into components that hold chosen properties, and
 * rows into a sheet. Text takes one path: line ends are made alike, wholeLines joins what was
 * folded, readLine splits and decodes each line, and readComponents keeps those that stand
 * directly in a wanted component. It yields between batches, and the components are its return
 * value. Values keep their backslash escapes, which unescapeValue resolves.
 */
import { decodeText } from '@/foundation/codecs';
import { LIMITS } from '@/foundation/file-kinds/limits';

import { clipCell } from './cell-text';
import type { Sheet } from './contents';
import { quotedPrintable } from './transfer-encoding';

/** A property as calendars and contact cards write it. */
interface ContentLine {
  name: string;
  parameters: ReadonlyMap<string, string>;
  value: string;
}

export interface Component {
  kind: string;
  lines: ContentLine[];
}

/** Far more than any cell shows. Only pictures are longer. */
const LONGEST_LINE = 65_536;
const MOST_LINES = LIMITS.cellText;

/** Lines that were broken are whole again. */
function* wholeLines(text: string): Generator<string, void> {
  // Without the m flag, $ matches at the end of the text alone, so a search from within the text
  // finds something.
  const lineEnd = /\n(?![ \t])|$/g;
  let next = 0;
  const unfold = () => {
    lineEnd.lastIndex = next;
    const end = lineEnd.exec(text)!.index;
    // Cut before unfolding. The rest of an overlong line is skipped, as next moves past its real
    // end.
    const line = text.slice(next, Math.min(end, next + LONGEST_LINE)).replace(/\n[ \t]/g, '');
    next = end + 1;
    return line;
  };
  while (next < text.length) {
    let line = unfold();
    // Quoted-printable breaks a line with a final = and may not indent the next, so "caf=" and
    // "=C3=A9" become "caf=C3=A9".
    if (line.endsWith('=') && /ENCODING=QUOTED-PRINTABLE/i.test(line)) {
      while (line.endsWith('=') && next < text.length) line = line.slice(0, -1) + unfold();
    }
    yield line;
  }
}

/** Where a sign stands that is not between quotes; -1 when it doesn't. */
function unquoted(text: string, sign: string, start = 0): number {
  // The start has to lie outside quotes, as it does right after a separator that was found here.
  let isQuoted = false;
  for (let at = start; at < text.length; at++) {
    if (text[at] === '"') isQuoted = !isQuoted;
    else if (text[at] === sign && !isQuoted) return at;
  }
  return -1;
}

function piecesOf(head: string): string[] {
  const pieces: string[] = [];
  let start = 0;
  for (let end = unquoted(head, ';'); end >= 0; end = unquoted(head, ';', start)) {
    pieces.push(head.slice(start, end));
    start = end + 1;
  }
  return [...pieces, head.slice(start)];
}

function readLine(line: string): ContentLine | undefined {
  const colon = unquoted(line, ':');
  if (colon < 1) return undefined;
  const [name = '', ...others] = piecesOf(line.slice(0, colon));
  const parameters = new Map<string, string>();
  for (const piece of others) {
    const equals = piece.indexOf('=');
    // Older cards write TEL;HOME for TEL;TYPE=HOME. Of several bare ones, the last stays.
    if (equals < 0) parameters.set('TYPE', piece.toUpperCase());
    else parameters.set(piece.slice(0, equals).toUpperCase(), piece.slice(equals + 1).replace(/^"|"$/g, ''));
  }
  const value = line.slice(colon + 1);
  const isEncoded = parameters.get('ENCODING')?.toUpperCase() === 'QUOTED-PRINTABLE';
  // A group before the name is dropped: item1.TEL becomes TEL.
  return {
    name: name.slice(name.lastIndexOf('.') + 1).toUpperCase(),
    parameters,
    value: isEncoded ? decodeText(quotedPrintable(value), parameters.get('CHARSET')) : value,
  };
}

/**
 * The components of these kinds with the properties that are asked for, one more than a sheet holds at most. What lies within
 * them, such as an event's alarm, is not theirs.
 */
export function* readComponents(
  text: string,
  kinds: readonly string[],
  properties: readonly string[],
): Generator<void, Component[]> {
  const components: Component[] = [];
  let current: Component | undefined;
  let depth = 0;
  let steps = 0;
  for (const line of wholeLines(text.replace(/^\ufeff/, '').replace(/\r\n?/g, '\n'))) {
    if (++steps % 512 === 0) yield;
    const read = readLine(line);
    if (!read) continue;
    const kind = read.value.trim().toUpperCase();
    if (read.name === 'BEGIN') {
      // An alarm in an open event raises depth to 1, so its lines are passed over until its END
      // brings depth back to 0.
      if (current) depth++;
      else if (kinds.includes(kind)) current = { kind, lines: [] };
    } else if (!current) continue;
    else if (read.name === 'END') {
      if (depth > 0) depth--;
      else if (kind === current.kind) {
        components.push(current);
        current = undefined;
        // The one component too many lets filledColumns see that there is more.
        if (components.length > LIMITS.sheetRows) break;
      }
    } else if (depth === 0 && properties.includes(read.name) && current.lines.length < MOST_LINES) current.lines.push(read);
  }
  return components;
}

/**
 * One pass, so an escaped backslash before an n stays a backslash and an n.
 */
export const unescapeValue = (value: string) =>
  value.replace(/\\([nN,;\\])/g, (_, sign: string) => (sign.toLowerCase() === 'n' ? '\n' : sign));

/** A sheet of the columns that some row fills. */
export function filledColumns(name: string, columns: readonly string[], rows: readonly (readonly string[])[]): Sheet {
  // Judged by all rows, also those cut below. A row shorter than the columns would count as
  // filling the missing ones.
  const filled = columns.map((_, index) => rows.some((row) => row[index] !== ''));
  return {
    name,
    rows: [columns, ...rows.slice(0, LIMITS.sheetRows)].map((row) => row.filter((_, index) => filled[index]).map(clipCell)),
    more: rows.length > LIMITS.sheetRows,
  };
}
