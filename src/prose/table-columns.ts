import type { Tokens } from 'marked';
import type { ViewStyle } from 'react-native';

import { clamp } from '@/foundation/clamp';

import { DENSE_SCALE, shape } from './text-shapes';

/**
 * Native text cannot be measured before it is laid out, so the width of a column is estimated from its characters. A
 * table then lays out at once and keeps still while it grows row by row.
 */

const LEAST_WIDTH = 64;
const MOST_WIDTH = 240;
/** At the sides of a cell. */
export const CELL_INSET = 16;
/** Keeps an estimate that is a little short from wrapping the widest cell. */
const SPARE = 2;
/** The letters of a header are heavier and so a little wider. */
const HEAD_FACTOR = 1.04;

/** The advance of a character as a share of the font size. */
function advanceOf(character: string): number {
  if (/[ iljI|!.,;:'`]/.test(character)) return 0.28;
  if (/[tfr()[\]{}"\-/\\]/.test(character)) return 0.38;
  if (/[mw]/.test(character)) return 0.85;
  if (/[MW@%]/.test(character)) return 0.95;
  if (/[A-Z]/.test(character)) return 0.68;
  return /[a-z]/.test(character) ? 0.55 : 0.6;
}

const ASCII_ADVANCES = Array.from({ length: 128 }, (_, code) => advanceOf(String.fromCharCode(code)));

/** Where the Chinese, Japanese and Korean ranges begin; pictures such as emoji lie beyond it too. */
const FIRST_WIDE = 0x2e80;

function estimateWidth(text: string, fontSize: number, isMonospace = false) {
  let advances = 0;
  for (const character of text) {
    const code = character.charCodeAt(0);
    advances += isMonospace || code >= FIRST_WIDE ? 1 : (ASCII_ADVANCES[code] ?? 0.6);
  }
  return advances * fontSize;
}

export const fitColumn = (value: number, least: number, most: number) =>
  Math.round(clamp(value, least, most));

/** A column grows in proportion to its width where there is room, and never shrinks. */
export const columnBox = (width: number): ViewStyle => ({ width, flexGrow: width, flexShrink: 0 });

/** The rows of a growing table stay the same objects, and so each is measured once. */
const measuredRows = new WeakMap<readonly Tokens.TableCell[], readonly number[]>();

function cellWidths(row: readonly Tokens.TableCell[]) {
  let widths = measuredRows.get(row);
  if (!widths) {
    widths = row.map((cell) => estimateWidth(cell.text, shape.cell.fontSize));
    measuredRows.set(row, widths);
  }
  return widths;
}

/** `scale` is the phone's text size as a factor. */
export function columnWidths({ header, rows }: Pick<Tokens.Table, 'header' | 'rows'>, scale: number): number[] {
  const widest = header.map((head) => estimateWidth(head.text, shape.head.fontSize) * HEAD_FACTOR);
  for (const row of rows)
    cellWidths(row).forEach((width, column) => {
      widest[column] = Math.max(widest[column] ?? 0, width);
    });
  return widest.map((width) =>
    fitColumn(width * Math.min(scale, DENSE_SCALE) + 2 * CELL_INSET + SPARE, LEAST_WIDTH, MOST_WIDTH),
  );
}
