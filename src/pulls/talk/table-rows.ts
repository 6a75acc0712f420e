import { tagsOf } from './html-tags';

const CELL = String.raw`[ \t]*:?-+:?[ \t]*`;
/** The line between the head of a table and its rows. */
const DIVIDER = new RegExp(String.raw`^[ \t>]*\|?${CELL}(?:\|${CELL})*\|?[ \t]*$`);

const BREAKS = tagsOf('br');
const ITEMS = tagsOf('li');
const SMALL = tagsOf('/?(?:sub|sup|small)');
const BLOCKS = tagsOf('/?(?:p|div|details|summary|blockquote|center|h[1-6]|hr|[uo]l|li)');

/**
 * A row of a Markdown table is one line, which no tag may break. Only "<br>" can stand in a cell: `keep` puts it out of
 * reach of what changes tags later.
 */
export function inTableRows(text: string, keep: (tag: string) => string): string {
  if (!text.includes('|')) return text;
  const lines = text.split('\n');
  const mend = (line: string) =>
    line
      .replace(ITEMS, '<br>- ')
      .replace(SMALL, '')
      .replace(BLOCKS, ' ')
      .replace(/(^|\|)(\s*)<br>(?=- )/g, '$1$2')
      .replace(BREAKS, () => keep('<br>'));

  for (let at = 1; at < lines.length; at++) {
    if (!lines[at]!.includes('|') || !lines[at - 1]!.includes('|') || !DIVIDER.test(lines[at]!)) continue;
    lines[at - 1] = mend(lines[at - 1]!);
    for (at++; lines[at]?.includes('|'); at++) lines[at] = mend(lines[at]!);
  }
  return lines.join('\n');
}
