import type { BlockScope } from '../scope';
import { formatValue } from '../ui-values';

import { isWritten, plainValue, walk, type Result } from './evaluate';
import { parse, type Parsed } from './syntax';

export const hasExpressions = (text: string) => text.includes('{');

interface Options {
  /** The block is still being written: what is not there yet may come. */
  waiting?: boolean;
  /** How the value of an expression is written. `at` is where its braces begin. */
  write?: (value: Result, at: number, expression: Parsed) => string;
}

/** What only a script could work out is left out, and so is what it says to itself. */
const SCRIPT = /[\w)\]]\.[a-z]\w*\s*\(|=>|^\s*\/\*/i;

/** The brace that closes the one at `open`, which may hold others. */
function closing(text: string, open: number): number {
  const first = text.indexOf('}', open);
  let depth = 0;
  for (let at = open; at < text.length && at - open < LONGEST; at += 1) {
    if (text[at] === '{') depth += 1;
    if (text[at] === '}' && --depth === 0) return at;
  }
  return first;
}
const LONGEST = 400;

/** Scripts say in an object how a number is to be written. */
const LOCALE = /\.toLocaleString\([^(){}]*\{([^{}]*)\}\s*\)/g;
const inFunctions = (expression: string) =>
  expression.replace(LOCALE, (_, options: string) => {
    const currency = /currency:\s*["'](\w{3})["']/.exec(options)?.[1];
    if (currency) return `.toCurrency("${currency}")`;
    const digits = /FractionDigits:\s*(\d)/.exec(options)?.[1];
    return digits ? `.toFixed(${digits})` : '';
  });

const inWords = (value: Result) => formatValue(plainValue(value));

/** Puts values in the place of the expressions in braces. */
export function interpolate(text: string, scope: BlockScope, { waiting = false, write = inWords }: Options = {}): string {
  let filled = '';
  let at = 0;
  for (let open = text.indexOf('{'); open >= 0; open = text.indexOf('{', at)) {
    filled += text.slice(at, open);
    const close = closing(text, open);
    if (close < 0) return waiting ? filled : filled + text.slice(open);
    at = close + 1;
    const expression = inFunctions(text.slice(open + 1, close));
    const parsed = parse(expression);
    if (!parsed && SCRIPT.test(expression)) continue;
    const isHeld = parsed && [...parsed.names].every((name) => scope.has(name));
    if (isHeld) filled += write(walk(parsed.tree, scope), open, parsed);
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

/** Gives where the target of the Markdown link begins that a place stands in. Asked for places in their order. */
function createTargets(text: string) {
  let from = 0;
  let target: number | undefined;
  return (at: number): number | undefined => {
    const opened = text.slice(from, at).lastIndexOf('](');
    if (opened >= 0) target = from + opened + 2;
    // What stands in braces ends no target.
    const part = text.slice(Math.max(from, target ?? 0), at).replace(/\{[^}]*\}/g, '');
    if (/[)\s]/.test(part)) target = undefined;
    from = at;
    return target;
  };
}

interface WordOptions {
  waiting?: boolean;
  /** Takes what is written for an expression, and gives what stands for it in the text. */
  hold?: (words: string, expression: Parsed) => string;
}

/** Fills in words that may hold Markdown. The targets of its links are addresses. */
export function fillWords(text: string, scope: BlockScope, { waiting, hold = (words) => words }: WordOptions = {}): string {
  const targetAt = createTargets(text);
  return interpolate(text, scope, {
    waiting,
    write: (value, at, expression) => {
      const target = targetAt(at);
      if (target === undefined) return hold(inWords(value), expression);
      const address = inAddress(value, at - target);
      // Whatever it leads to, a link is known by how it begins.
      const begin = at === target ? (/^(https?:\/\/|mailto:)/i.exec(address)?.[0] ?? '') : '';
      return begin + hold(address.slice(begin.length), expression);
    },
  });
}

export const fillAddress = (text: string, scope: BlockScope) => interpolate(text.trim(), scope, { write: inAddress });

/** The names that the expressions of a text read. */
export function readNames(text: string): string[] {
  const names: string[] = [];
  for (let open = text.indexOf('{'); open >= 0; ) {
    const close = closing(text, open);
    if (close < 0) break;
    names.push(...(parse(text.slice(open + 1, close))?.names ?? []));
    open = text.indexOf('{', close);
  }
  return names;
}
