/** Letters stand in for what is not read for marks. */
const masked = (text: string, part: RegExp) => text.replace(part, (found) => 'x'.repeat(found.length));

const withoutCode = (text: string) => masked(text, /(`+)(?!`).*?(?<!`)\1(?!`)/gs);

/** "[words", "[words]" or "[words](address", with brackets among the words and in the address. */
const OPEN_LINK = /(?<!\\)(!?)\[((?:[^[\]]|\[[^[\]]*\])*)(?:\](?:\((?:[^()]|\([^()]*\))*(?:\([^()]*)?)?)?$/;

/** A tag or an address in angle brackets, the first sign of a picture, or a backslash without what it escapes. */
const OPEN_TAG = /<(?:[a-z!/][^<>]*)?$|(?<!\S)!$|\\\n?$/i;

/** How deep marks stand within each other at most. Where there are more, they are meant as they are written. */
const DEEPEST = 4;

/** Shows the words of a link that is still being written, and nothing yet of a picture or a tag. */
function closeLink(text: string, depth = DEEPEST): string {
  const plain = withoutCode(text);
  const tag = OPEN_TAG.exec(plain);
  if (tag) return text.slice(0, tag.index);
  const link = OPEN_LINK.exec(plain);
  if (!link || depth === 0) return text;
  const [, bang = '', words = ''] = link;
  const start = link.index + bang.length + 1;
  // A picture may have stood within a link.
  return closeLink(text.slice(0, link.index) + (bang ? '' : text.slice(start, start + words.length)), depth - 1);
}

/**
 * Closes the bold, slanted and struck words that are still being written, and takes away marks that have no words yet
 * or are themselves half written.
 */
function closeEmphasis(text: string, depth = DEEPEST): string {
  const plain = masked(withoutCode(text), /\]\([^()]*\)/g);
  const open: string[] = [];
  const close = (words: string) =>
    open.length > 0 && open.length <= DEEPEST
      ? open.reduceRight((closed, mark) => closed + mark, words.trimEnd())
      : words;

  for (const { 0: run, index } of plain.matchAll(/(?<!\\)(?:\*+|_+|~+)/g)) {
    const before = plain.charAt(index - 1);
    const after = plain.charAt(index + run.length);
    const isUnderscore = run.startsWith('_');

    let left = run;
    if (/\S/.test(before) && !(isUnderscore && /\w/.test(after)))
      while (open.length > 0 && left.startsWith(open.at(-1)!)) left = left.slice(open.pop()!.length);
    // Without the half written mark, the one before it may have no words yet either.
    if (after === '') return left && depth > 0 ? closeEmphasis(text.slice(0, -left.length), depth - 1) : close(text);
    // A single mark within a word or before other signs is more often a sum, a pattern or a folder: "2*x", "*.ts".
    const isSingle = left.length === 1;
    const opens = !isSingle ? /\S/ : left !== '~' ? /[\w\u0080-\uffff("'[]/ : null;
    if (opens?.test(after) && !((isSingle || isUnderscore) && /\w/.test(before)))
      open.push(...(left.length > 2 ? [left.slice(2), left.slice(0, 2)] : [left]));
  }
  return close(text);
}

/** The signs around math, on a line of their own. */
const MATH_SIGNS = /(?:^|\n)\$\$?\s*$/;

/** Takes the words that are still being written, code spans closed. */
export function closeMarks(words: string): string {
  const text = words.replace(MATH_SIGNS, '');
  if (!text.startsWith('$$')) return closeEmphasis(closeLink(text));
  // Math shows as it is written.
  return text.includes('$$', 2) ? text : `${text.replace(/\$$/, '')}$$`;
}
