import type { Token, Tokens } from 'marked';

import { unfinishedReference } from '@/foundation/character-references';

import { lastCell } from './cells';
import { unfinishedFormula } from './formulas';
import { closeCutMarks, closeMarks, openTag } from './open-marks';

/**
 * Nothing but marks or blanks: it may still become a list item, a task, a heading, a rule, a fence or a table, also
 * within lists and quotes. "-", "- [x]", "> 1.", "##", "---", "|".
 */
const MARKER_LINE = /^(?=.)[ \t>]*(?:(?:[-*+]|\d{1,9}[.)]) +)*(?:[-=_*+~`|:#]+|\d{1,9}[.)]?|\[[ xX]?\]?)?(?:(?<! ) +)?$/;

/** Within lists a table is indented further. Code has its own use for "|" there. */
export const isTableLine = (line: string, inCode: boolean) => (inCode ? /^ {0,3}\|/ : /^ *\|/).test(line);

/** Whole, as a part of it has fewer columns than the row above and makes no table. */
const DELIMITER_ROW = /^ *(?:\| *)?:?-+:? *(?:\| *:?-+:? *)*(?:\| *)?\n/;

/** The name of a link that is being defined, with the first letters of its address. */
const OPEN_DEFINITION = /^[ \t>]*\[[^[\]]+\]:[ \t]*(?:h(?:t(?:t(?:ps?(?::\/?)?)?)?)?|w{1,3})?$/i;

/** Where the line begins that ends at `end`. */
const lineStart = (text: string, end = text.length) => (end > 0 ? text.lastIndexOf('\n', end - 1) + 1 : 0);

/** Leaves out a last line that says nothing yet. */
export function withoutMarker(text: string): string {
  const start = lineStart(text);
  const line = text.slice(start);
  return MARKER_LINE.test(line) || (line.includes(']:') && OPEN_DEFINITION.test(line)) ? text.slice(0, start) : text;
}

/** Leaves out a last line of marks alone at which a text was cut off. A number may be the whole answer. */
export function withoutCutMarker(text: string): string {
  const start = lineStart(text);
  return MARKER_LINE.test(text.slice(start)) && !/^\s*\d+\.?\s*$/.test(text) ? text.slice(0, start) : text;
}

/** Leaves out the end of a growing text while it can't be told yet what it will be. */
export function holdBack(text: string, inCode: boolean): string {
  const kept = withoutMarker(text);
  // A table shows once its second row tells that it is one.
  let table = kept.length;
  let [first, second] = ['', ''];
  while (table > 0) {
    const start = lineStart(kept, kept.endsWith('\n', table) ? table - 1 : table);
    const line = kept.slice(start, table);
    if (!isTableLine(line, inCode)) break;
    [first, second] = [line, first];
    table = start;
  }
  return DELIMITER_ROW.test(second) ? kept : kept.slice(0, table);
}

/** The innermost block at the end of a text. */
function lastLeaf(tokens: readonly Token[]): Token | undefined {
  const last = tokens.findLast((token) => token.type !== 'space');
  if (last?.type === 'list') return lastLeaf((last as Tokens.List).items.at(-1)?.tokens ?? []);
  return last?.type === 'blockquote' ? lastLeaf(last.tokens ?? []) : last;
}

export const endsInCode = (tokens: readonly Token[]) => lastLeaf(tokens)?.type === 'code';

/** What stands before the words of a line in lists and quotes. */
const LINE_HEAD = /^[ \t>]*(?:(?:[-*+]|\d{1,9}[.)])[ \t]+)*(?:\[[ xX]\][ \t]+)?/;

/** Where the words begin that what comes next may still belong to; marks before them are as they will stay. */
function openWords(text: string, tokens: readonly Token[]): number {
  const leaf = lastLeaf(tokens);
  switch (leaf?.type) {
    case 'heading':
      return lineStart(text);
    case 'table': {
      const start = lineStart(text);
      return start + lastCell(text.slice(start));
    }
    case 'paragraph':
    case 'text': {
      if (/\n[ \t]*\n$/.test(text)) return text.length;
      const lines = leaf.raw.trimEnd().split('\n');
      const start = lines.reduce((end) => lineStart(text, end) - 1, text.trimEnd().length) + 1;
      return start + LINE_HEAD.exec(text.slice(start))![0].length;
    }
    default:
      return text.length;
  }
}

/** Closes a code span that has words in it, and takes away one that has none yet. */
function closeCode(text: string): string {
  const ticks = text.match(/(?<!`)`(?!`)/g)?.length ?? 0;
  if (ticks % 2 === 0) return text;
  const at = text.lastIndexOf('`');
  return text.slice(at + 1).trim() ? `${text.trimEnd()}\`` : text.slice(0, at).trimEnd();
}

/** Leaves out a formula or a character's name that has yet to end. */
const withoutBegun = (words: string) => words.slice(0, Math.min(unfinishedReference(words), unfinishedFormula(words)));

/**
 * Closes the code, bold and struck words that are still being written, so that their marks never show. `tokens` are
 * those of the text, which may have been cut off there.
 */
export function mendTail(text: string, tokens: readonly Token[], isCut = false): string {
  if (lastLeaf(tokens)?.type === 'html') {
    const open = openTag(text);
    return open < 0 ? text : text.slice(0, open);
  }
  const from = openWords(text, tokens);
  const words = isCut ? text.slice(from) : withoutBegun(text.slice(from));
  if (!/[*_~`[<!\\$&]/.test(text.slice(from))) return text;
  return text.slice(0, from) + (isCut ? closeCutMarks : closeMarks)(closeCode(words));
}
