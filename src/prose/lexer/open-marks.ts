import { hasDoubtfulMarks, markRuns, onlyMarks, type MarkRun } from './mark-runs';
import { mayBecomeMarkup } from './markup';

/** Letters stand in for what is not read for marks. */
const withoutCode = (text: string) =>
  text.includes('`') ? text.replace(/(?<!`)(`+)(?!`).*?(?<!`)\1(?!`)/gs, (found) => 'x'.repeat(found.length)) : text;

/** "[words" and "(address", with brackets among the words and in the address. */
const LINK_WORDS = /(?<!\\)(!?)\[((?:[^[\]]|\[[^[\]]*\])*)/.source;
const OPEN_ADDRESS = /\((?:[^()]|\([^()]*\))*(?:\([^()]*)?/.source;

/** "[words", "[words]", "[words][name" or "[words](address". */
const OPEN_LINK = new RegExp(`${LINK_WORDS}(?:\\](?:${OPEN_ADDRESS}|\\[[^[\\]]*)?)?$`);

/** What is a link though no more of it comes. */
const CUT_LINK = new RegExp(`${LINK_WORDS}\\]${OPEN_ADDRESS}$`);

/** The first sign of a picture, or a backslash without what it escapes. */
const OPEN_SIGN = /(?<!\S)!$|\\\n?$/;

/** Where a comment, a tag or an address in angle brackets begins that has no end yet; -1 when there is none. */
export function openTag(text: string): number {
  const comment = text.lastIndexOf('<!--');
  if (comment >= 0 && !text.includes('-->', comment)) return comment;
  const tag = text.lastIndexOf('<');
  return tag > text.lastIndexOf('>') && mayBecomeMarkup(text.slice(tag)) ? tag : -1;
}

/** How deep marks stand within each other at most. Where there are more, they are meant as they are written. */
const DEEPEST = 4;

/** Where words look like the mark of a block: "1. one", "- one", "# one". */
const BLOCK_MARK = /^(?:(\d{1,9})(?=[.)](?:\s|$))|(?=(?:[-+*]|#{1,6})(?:\s|$)|>))/;

/** Shows the words of a link that is still being written, and nothing yet of a picture or a tag. */
function closeLink(text: string, depth = DEEPEST): string {
  const plain = withoutCode(text);
  const tag = openTag(plain);
  if (tag >= 0) return text.slice(0, tag);
  const sign = OPEN_SIGN.exec(plain);
  if (sign) return text.slice(0, sign.index);
  const link = OPEN_LINK.exec(plain);
  if (!link || depth === 0) return text;
  const [, bang = '', words = ''] = link;
  const start = link.index + bang.length + 1;
  const before = text.slice(0, link.index);
  const inner = bang ? '' : text.slice(start, start + words.length);
  // Without its bracket a line must not begin a list.
  const shown = /(?:^|\n)[ \t]*$/.test(before) ? inner.replace(BLOCK_MARK, '$1\\') : inner;
  // A picture may have stood within a link.
  return closeLink(before + shown, depth - 1);
}

/**
 * Closes the bold, slanted and struck words that are still being written, and takes away marks that have no words yet
 * or are themselves half written.
 */
function closeEmphasis(text: string, depth = DEEPEST): string {
  if (!/[*_~]/.test(text)) return text;
  const plain = onlyMarks(text);
  const runs = new Map<number, MarkRun>();
  if (hasDoubtfulMarks(text)) for (const run of markRuns(text)) runs.set(run.index, run);
  const open: string[] = [];
  const close = (words: string) =>
    open.length > 0 && open.length <= DEEPEST
      ? open.reduceRight((closed, mark) => closed + mark, words.trimEnd())
      : words;

  for (const { 0: run, index } of plain.matchAll(/\*+|_+|~+/g)) {
    const before = plain.charAt(index - 1);
    const after = plain.charAt(index + run.length);
    const isUnderscore = run.startsWith('_');
    const known = runs.get(index);
    if (known?.isLiteral && (after !== '' || run.length > 3)) continue;

    let left = run;
    if ((/\S/.test(before) || known?.closes) && !(isUnderscore && /\w/.test(after)))
      while (open.length > 0 && left.startsWith(open.at(-1)!)) left = left.slice(open.pop()!.length);
    // Without the half written mark, the one before it may have no words yet either.
    if (after === '') return left && depth > 0 ? closeEmphasis(text.slice(0, -left.length), depth - 1) : close(text);
    if (left === run && known?.opens === false) continue;
    // A single mark before other signs is more often a pattern or a folder: "*.ts".
    const isSingle = left.length === 1;
    const opens = !isSingle ? /\S/ : left !== '~' ? /[\w\u0080-\uffff("'[`]/ : null;
    if (opens?.test(after) && !(isUnderscore && /\w/.test(before)))
      open.push(...(left.length > 2 ? [left.slice(2), left.slice(0, 2)] : [left]));
  }
  return close(text);
}

/** The signs around math, on a line of their own. */
const MATH_SIGNS = /(?:^|\n)\$\$?\s*$/;

/** Marks and a word that may be bold, or part of a name, a sum or a pattern: "__init__.py", "x**2", "f(**options)". */
const UNDECIDED = /(?<!\w)__\w*\.?$|(?<=\w)\*\*\d+\*?$|(?<=\()\*\*?\w*$|\*\*\/\*?$/;

function withoutUndecided(text: string): string {
  const mark = Math.max(text.lastIndexOf('*'), text.lastIndexOf('_'));
  return mark < 0 || /\s/.test(text.slice(mark)) ? text : text.replace(UNDECIDED, '');
}

/** Takes the words at which a text was cut off, code spans closed. No sign in them is going to become a mark any more. */
export function closeCutMarks(words: string): string {
  const plain = withoutCode(words);
  const tag = openTag(plain);
  if (tag >= 0 && /^<!--|=/.test(plain.slice(tag))) return closeEmphasis(words.slice(0, tag));
  const link = CUT_LINK.exec(plain);
  if (!link) return closeEmphasis(words);
  const [, bang = '', name = ''] = link;
  const start = link.index + bang.length + 1;
  return closeEmphasis(words.slice(0, link.index) + (bang ? '' : words.slice(start, start + name.length)));
}

/** Takes the words that are still being written, code spans closed. */
export function closeMarks(words: string): string {
  const text = withoutUndecided(words.replace(MATH_SIGNS, ''));
  if (!text.startsWith('$$')) return closeEmphasis(closeLink(text));
  // Math shows as it is written.
  return text.includes('$$', 2) ? text : `${text.replace(/\$$/, '')}$$`;
}
