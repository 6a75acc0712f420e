import { clamp } from '@/foundation/clamp';

import type { ListLine } from './block-markdown';
import { twoDigits } from './cell-text';
import { escapeText } from './inline-markdown';

/** How the items of one level of a list are counted, and how their numbers look. */
export interface ListLevel {
  /** As office programs name it, such as "lowerRoman" or "bullet"; "none" for no number. */
  format: string;
  /** Around the numbers of the levels: "%1.%2" is "2.1". */
  pattern: string;
  start: number;
  /** All levels are written in digits. */
  inDigits?: boolean;
}

/** By their depth. */
export type ListLevels = ReadonlyMap<number, ListLevel>;

const ROMAN = Object.entries({ m: 1000, cm: 900, d: 500, cd: 400, c: 100, xc: 90, l: 50, xl: 40, x: 10, ix: 9, v: 5, iv: 4, i: 1 });

function roman(number: number): string {
  let left = number;
  return ROMAN.map(([letters, value]) => {
    const count = Math.floor(left / value);
    left -= count * value;
    return letters.repeat(count);
  }).join('');
}

/** After the last letter they are doubled. */
const letters = (number: number) => String.fromCharCode(97 + ((number - 1) % 26)).repeat(Math.ceil(number / 26));

/** Beyond this nobody counts in letters. */
const MOST_LETTERS = 1000;

function written(number: number, format: string): string {
  const isSmall = number > 0 && number < MOST_LETTERS;
  switch (format) {
    case 'none':
      return '';
    case 'decimalZero':
      return twoDigits(number);
    case 'lowerLetter':
      return isSmall ? letters(number) : String(number);
    case 'upperLetter':
      return isSmall ? letters(number).toUpperCase() : String(number);
    case 'lowerRoman':
      return isSmall ? roman(number) : String(number);
    case 'upperRoman':
      return isSmall ? roman(number).toUpperCase() : String(number);
    default:
      return String(number);
  }
}

/** The last number of each level. What a list says about its next item follows from them, whatever stands between the two. */
export type ListCounts = number[];

/** No program has as many levels. */
const DEEPEST = 15;

/** Counts an item. Gives its number as the document shows it, which may be empty; undefined for a bullet. */
export function countItem(counts: ListCounts, levels: ListLevels, level: number, start?: number): string | undefined {
  const depth = clamp(Math.trunc(level), 0, DEEPEST);
  const startOf = (at: number) => levels.get(at)?.start ?? 1;
  const last = counts[depth];
  counts[depth] = start ?? (last === undefined ? startOf(depth) : last + 1);
  counts.length = depth + 1;

  const own = levels.get(depth);
  // A blank in place of a bullet is none.
  if (!own || (own.format === 'bullet' && own.pattern.trim())) return undefined;
  return own.pattern
    .replace(/%(\d)/g, (_, digit: string) => {
      const at = Number(digit) - 1;
      const format = levels.get(at)?.format ?? 'decimal';
      return written(counts[at] ?? startOf(at), own.inDigits ? 'decimal' : format);
    })
    .trim();
}

/** A heading, or any other text, after its number. */
export const afterNumber = (number: string | undefined, text: string) => (number ? `${escapeText(number)} ${text}` : text);

/** An item after its number. Markdown counts in digits only, so any other number stands among its words. */
export function numberedLine(depth: number, number: string | undefined, text: string): ListLine {
  if (number === '') return { depth, numbered: false, goesOn: true, text };
  const [, digits] = /^(\d{1,9})[.)]?$/.exec(number ?? '') ?? [];
  if (digits) return { depth, numbered: true, number: Number(digits), text };
  return { depth, numbered: false, text: afterNumber(number, text) };
}
