/** Words of one look. */
export interface Run {
  text: string;
  bold?: true;
  italic?: true;
  code?: true;
}

export const LINE_WIDTH = 46;

/**
 * Group 1 is the sign that must also close bold; 2 to 5 hold the words of bold, starred,
 * underlined and code. The lookbehinds leave `2*3*4` and `snake_case` alone without taking in the
 * character before.
 */
const MARKS =
  /(\*\*|__)(?=\S)(.*?\S)\1|(?<![\w*])\*(?=\S)(.*?\S)\*(?!\*)|(?<!\w)_(?=\S)(.*?\S)_(?!\w)|`([^`]+)`/g;

const cleaned = (text: string) =>
  text
    .replace(/!\[[^\]]*\]\([^)]*\)/g, '')
    .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/<br\s*\/?>/gi, ' ')
    .replace(/~~(.+?)~~/g, '$1')
    .replace(/\s+/g, ' ')
    .trim();

/** A line of Markdown as words with their looks, none within another. */
export function inlineRuns(text: string): Run[] {
  // All positions below refer to this cleaned text, not to `text`.
  const source = cleaned(text);
  const runs: Run[] = [];
  let end = 0;
  for (const match of source.matchAll(MARKS)) {
    const { 2: bold, 3: starred, 4: underlined, 5: code, index } = match;
    const italic = starred ?? underlined;
    // The plain words since the last match: "a **b** c" gives "a ", bold "b" and " c".
    if (index > end) runs.push({ text: source.slice(end, index) });
    if (bold !== undefined) runs.push({ text: bold, bold: true });
    else if (italic !== undefined) runs.push({ text: italic, italic: true });
    else runs.push({ text: code!, code: true });
    end = index + match[0].length;
  }
  if (end < source.length) runs.push({ text: source.slice(end) });
  return runs;
}

const looksLike = (a: Run, b: Run) => a.bold === b.bold && a.italic === b.italic && a.code === b.code;

/** Breaks runs into lines of so many characters, between words. A longer word has a line to itself. */
export function wrapRuns(runs: readonly Run[], width = LINE_WIDTH): Run[][] {
  const lines: Run[][] = [[]];
  let column = 0;
  for (const run of runs) {
    // Splits after each space, so a word keeps the space that follows it.
    for (const word of run.text.split(/(?<= )/)) {
      // That space doesn't count towards the width. An empty line takes any word, however long.
      if (column > 0 && column + word.trimEnd().length > width) {
        lines.push([]);
        column = 0;
      }
      const text = column === 0 ? word.trimStart() : word;
      const line = lines.at(-1)!;
      const last = line.at(-1);
      // Lengthens the run in place, which is fine since lines hold copies and not the caller's
      // runs.
      if (last && looksLike(last, run)) last.text += text;
      else if (text) line.push({ ...run, text });
      column += text.length;
    }
  }
  // Empty input leaves one empty line, which goes here.
  return lines.filter((line) => line.length > 0);
}
