import type { BlockScope } from '../scope';
import { formatValue } from '../ui-values';

import { isWritten, plainValue, walk, type Result } from './evaluate';
import { parse } from './syntax';

export const hasExpressions = (text: string) => text.includes('{');

interface Options {
  /** The block is still being written: what is not there yet may come. */
  waiting?: boolean;
  /** How a value is written. `at` is where its braces begin. */
  write?: (value: Result, at: number) => string;
}

const inWords = (value: Result) => formatValue(plainValue(value));

/** Puts values in the place of the expressions in braces. */
export function interpolate(text: string, scope: BlockScope, { waiting = false, write = inWords }: Options = {}): string {
  let filled = '';
  let at = 0;
  for (let open = text.indexOf('{'); open >= 0; open = text.indexOf('{', at)) {
    filled += text.slice(at, open);
    const close = text.indexOf('}', open);
    if (close < 0) return waiting ? filled : filled + text.slice(open);
    at = close + 1;
    const parsed = parse(text.slice(open + 1, close));
    const isHeld = parsed && [...parsed.names].every((name) => scope.has(name));
    if (isHeld) filled += write(walk(parsed.tree, scope), open);
    else filled += parsed && waiting ? '…' : text.slice(open, at);
  }
  return filled + text.slice(at);
}

/** Numbers in an address have no separators, and no value reaches beyond its place. */
function inAddress(value: Result, at: number): string {
  const plain = isWritten(value) ? value.number : value;
  const words = typeof plain === 'number' ? String(plain) : formatValue(plain ?? '');
  // An address that begins with its expression is given whole. Lone halves of an emoji can't be encoded.
  return at === 0 ? words : encodeURIComponent(words.replace(/\p{Cs}/gu, '\ufffd'));
}

/** Where the target begins of the Markdown link that a place stands in. */
function targetAround(text: string, at: number): number | undefined {
  const start = text.lastIndexOf('](', at) + 2;
  return start > 1 && !/[)\s]/.test(text.slice(start, at).replace(/\{[^}]*\}/g, '')) ? start : undefined;
}

/** Fills in words that may hold Markdown. The targets of its links are addresses. */
export const fillWords = (text: string, scope: BlockScope, waiting = false) =>
  interpolate(text, scope, {
    waiting,
    write: (value, at) => {
      const target = targetAround(text, at);
      return target === undefined ? inWords(value) : inAddress(value, at - target);
    },
  });

export const fillAddress = (text: string, scope: BlockScope) => interpolate(text.trim(), scope, { write: inAddress });

/** Whether an expression of the text reads a name that passes the test. */
export const readsName = (text: string, test: (name: string) => boolean): boolean =>
  text.includes('{') &&
  [...text.matchAll(/\{([^}]*)\}/g)].some(([, expression = '']) => [...(parse(expression)?.names ?? [])].some(test));
