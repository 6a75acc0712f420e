import type { Token } from 'marked';

import { beginsMarkdown, fenceAfter, lineAt } from '@/foundation/fences';

import { barsAmongWords } from './cells';
import { signsOfFormulas } from './formulas';
import { hasDoubtfulMarks, markRuns } from './mark-runs';
import { markupIn } from './markup';

/** The name of a link at the beginning of a line, and what it would lead to. */
const DEFINITION = /^([ \t>]*(?:(?:[-*+]|\d{1,9}[.)])[ \t]+)*)\[(?:\\.|[^[\]\\])+\]:[ \t]*\n?[ \t]*(\S*)/gm;

const ADDRESS =
  /^(?:<|#|\/\/|[a-z][a-z\d+.-]*:\/\/|(?:mailto|tel|data|file):|www\.|\.{0,2}\/\w|[\w-]+(?:[./][\w-]+)*\.[a-z][a-z\d]+(?:$|[/?#:]))/i;

/** But not around the address of a link. */
const MAY_BE_MARKUP = /<(?<!\]\(\s*<|\]:\s*<)[a-z/!?]/gi;
/** Neither "<std::string>" nor "<image:tag>". */
const ADDRESS_IN_BRACKETS = /<(?:[a-z][a-z\d+.-]*:\/\/[^\s<>]*|(?:mailto|tel|sms|urn|doi|news):[^\s<>:]+|[^\s<>@:]+@[^\s<>@]+)>/iy;

function isEscaped(source: string, index: number): boolean {
  let start = index;
  while (source.charAt(start - 1) === '\\') start--;
  return (index - start) % 2 === 1;
}

/** The blanks in the address of a file, and the signs in a path of Windows, whose backslashes escape nothing. */
const NAMES_OF_FILES = [
  [/\]\((?=[^()\n]* )(?:[a-z]+:)?[./][^()\n"'<>]*\.[a-z\d]{1,5}\)/gi, / /g],
  [/(?<![\w\\])[a-z]:\\[a-z\d](?:\\?[^\s\\"'`<>|])*/gi, /[\\*_]/g],
] as const;

function* signsOfFiles(source: string): Generator<number> {
  if (!source.includes('](') && !source.includes(':\\')) return;
  for (const [names, signs] of NAMES_OF_FILES)
    for (const { 0: name, index } of source.matchAll(names)) for (const sign of name.matchAll(signs)) yield index + sign.index;
}

/** The fences that end code within Markdown which is itself shown as code. */
function* innerFences(source: string): Generator<number> {
  if (!/`{3}|~{3}/.test(source) || !beginsMarkdown(source)) return;
  let open = '';
  for (let start = 0; start < source.length; ) {
    const { line, next } = lineAt(source, start);
    const before = open;
    open = fenceAfter(line, before);
    if (open.endsWith(' ') && before.length > open.length) for (const { index } of line.matchAll(/[`~]/g)) yield start + index;
    start = next;
  }
}

function withLettersAt(places: readonly number[], source: string): string {
  if (places.length === 0) return source;
  const characters = source.split('');
  for (const at of places) characters[at] = 'x';
  return characters.join('');
}

/** Which signs to take for letters, and which letters for signs. */
function misread(source: string, growing: boolean): { letters: number[]; signs: number[] } {
  const letters = [...signsOfFormulas(source, growing)];
  letters.push(...barsAmongWords(withLettersAt(letters, source)), ...signsOfFiles(source), ...innerFences(source));
  const signs: number[] = [];
  if (source.includes(']:'))
    for (const { 1: indent = '', 2: target = '', index } of source.matchAll(DEFINITION))
      if (!ADDRESS.test(target)) letters.push(index + indent.length);

  if (source.includes('<')) {
    const markup = Array.from(markupIn(source));
    let next = 0;
    for (const { index } of source.matchAll(MAY_BE_MARKUP)) {
      if (isEscaped(source, index)) continue;
      while (next < markup.length && markup[next]!.index + markup[next]!.text.length <= index) next++;
      if (next < markup.length && markup[next]!.index <= index) continue;
      if (growing && source.startsWith('<!--', index)) continue;
      ADDRESS_IN_BRACKETS.lastIndex = index;
      if (!ADDRESS_IN_BRACKETS.test(source)) letters.push(index);
    }
  }

  if (hasDoubtfulMarks(source))
    for (const { index, text, isLiteral, hindrance } of markRuns(source)) {
      if (isLiteral) for (let at = index; at < index + text.length; at++) letters.push(at);
      if (hindrance !== undefined) signs.push(hindrance);
    }
  return { letters, signs };
}

/** Characters that Markdown reads as letters and as signs, and that no reply has. */
const LETTERS = 0xe000;
const SIGNS = 0x2800;

/**
 * Markdown takes for marks what in sentences often is none, and the other way round. So that it reads a text as a
 * person does, other characters stand in for such ones; `restore` puts these back into the tokens.
 */
export function asMeant(source: string, growing: boolean): { text: string; restore: <T extends Token[]>(tokens: T) => T } {
  const { letters, signs } = misread(source, growing);
  if (letters.length === 0 && signs.length === 0) return { text: source, restore: (tokens) => tokens };

  const standIns = new Map<string, string>();
  const originals = new Map<string, string>();
  const characters = source.split('');
  const replace = (places: number[], first: number) => {
    let code = first;
    for (const at of places) {
      const original = characters[at]!;
      if (originals.has(original)) continue;
      let standIn = standIns.get(original);
      if (standIn === undefined) {
        while (source.includes(String.fromCharCode(code))) code++;
        // There are only so many signs.
        if (code >= first + 256) return;
        standIn = String.fromCharCode(code++);
        standIns.set(original, standIn);
        originals.set(standIn, original);
      }
      characters[at] = standIn;
    }
  };
  replace(letters, LETTERS);
  replace(signs, SIGNS);

  const any = new RegExp(`[${[...originals.keys()].join('')}]`, 'g');
  const put = (text: string) => text.replace(any, (standIn) => originals.get(standIn)!);
  return { text: characters.join(''), restore: (tokens) => restoreIn(tokens, put) };
}

function restoreIn<T extends object>(value: T, put: (text: string) => string): T {
  for (const [key, held] of Object.entries(value)) {
    if (typeof held === 'string') (value as Record<string, unknown>)[key] = put(held);
    else if (typeof held === 'object' && held !== null) restoreIn(held, put);
  }
  return value;
}
