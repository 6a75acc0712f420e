import type { BlockScope } from '../scope';
import { formatValue, type UiValue } from '../ui-values';

import { isWritten, numberOf, plainValue, walk, type Result } from './evaluate';
import { hasExpressions, interpolate } from './interpolate';
import { parse } from './syntax';

/**
 * Reads attributes that stand for values. An expression that is all there is gives its value itself: written out in the
 * device's language, a number could not be read back.
 */

const LONE_EXPRESSION = /^\s*\{([^{}]*)\}\s*$/;

interface Options {
  waiting?: boolean;
  /** How values are written among other signs. */
  write?: (value: Result) => string;
  /** Where nothing stands between two separators, a value is missing. */
  gaps?: boolean;
}

/** Numbers as they can be read back, such as in "{share}%". */
function readably(value: Result): string {
  const plain = isWritten(value) ? value.number : value;
  return typeof plain === 'number' ? String(plain) : formatValue(plain);
}

function read(text: string, scope: BlockScope, options: Options = {}): Result {
  const [, expression] = LONE_EXPRESSION.exec(text) ?? [];
  const parsed = expression === undefined ? null : parse(expression);
  return parsed ? walk(parsed.tree, scope) : interpolate(text, scope, options);
}

export const valueIn = (text: string | undefined, scope: BlockScope): UiValue =>
  text === undefined ? undefined : plainValue(read(text, scope));

export const numberIn = (text: string | undefined, scope: BlockScope): number | undefined =>
  text === undefined ? undefined : numberOf(read(text, scope, { write: readably }));

/** Items stand between bars or commas, as in `listOf`. Those within braces belong to the expression. */
const PIECES = { '|': /(?<=^|\|)(?:\{[^}]*\}|[^|{]|\{)*/g, ',': /(?<=^|,)(?:\{[^}]*\}|[^,{]|\{)*/g } as const;

function piecesOf(text: string): { pieces: readonly string[]; separator: '|' | ',' } {
  const separator = text.replace(/\{[^}]*\}/g, '').includes('|') ? '|' : ',';
  return { pieces: text.match(PIECES[separator]) ?? [], separator };
}

/** An item of the list, several where its value is a list or a text that holds some. */
function itemsOf(value: Result, separator: string, nothing: readonly undefined[]): Result[] {
  const plain = plainValue(value);
  if (Array.isArray(plain)) return [...plain];
  if (typeof plain !== 'string' || plain !== value) return plain === undefined || plain === null ? [undefined] : [value];
  const inner = plain.includes('|') ? '|' : separator;
  return plain.split(inner).flatMap((item) => item.trim() || nothing);
}

/** Expressions among other signs make up one item, whatever signs a value in it holds. */
const isMixed = (piece: string) => hasExpressions(piece) && !LONE_EXPRESSION.test(piece);

const resultsIn = (text: string | undefined, scope: BlockScope, options: Options = {}): Result[] => {
  if (!text) return [];
  const { pieces, separator } = piecesOf(text);
  const nothing = options.gaps ? [undefined] : [];
  return pieces.flatMap((piece) => {
    if (!piece.trim()) return nothing;
    const value = read(piece.trim(), scope, options);
    if (!isMixed(piece)) return itemsOf(value, separator, nothing);
    return value === '' ? nothing : [value];
  });
};

/** The items of a list that can hold expressions. What has no value keeps its place. */
export const listIn = (text: string | undefined, scope: BlockScope, waiting = false): UiValue[] =>
  resultsIn(text, scope, { waiting }).map(plainValue);

/** The values of a chart, each in the place of its category. */
export const plottedIn = (text: string | undefined, scope: BlockScope): UiValue[] =>
  resultsIn(text, scope, { gaps: true }).map(plainValue);

export const numbersIn = (text: string | undefined, scope: BlockScope): (number | undefined)[] =>
  resultsIn(text, scope, { write: readably, gaps: true }).map(numberOf);

