/** What a line of Markdown is, told from the line alone. */
export const HEADING = /^#{1,6}\s+(.*)$/;
export const BULLET = /^\s*[-*+]\s+(?:\[[ xX]\]\s+)?(.*)$/;
export const NUMBERED = /^\s*(\d{1,3})[.)]\s+(.*)$/;
export const QUOTE = /^\s*> ?(.*)$/;
export const FENCE = /^\s*(?:`{3}|~{3})/;
export const RULE = /^\s*([-*_])(?:\s*\1){2,}\s*$/;
export const TABLE_DIVIDER = /^\s*(?:\|\s*)?:?-{2,}:?\s*(?:\|\s*:?-{2,}:?\s*)*(?:\|\s*)?$/;

/** One plain piece of a document's opening. */
export interface PeekBlock {
  kind: 'heading' | 'item' | 'quote' | 'code' | 'text';
  text: string;
  /** Of an item: "•", or its number with a full stop. */
  marker?: string;
}

const MOST_BLOCKS = 8;
/** Nobody sees more of a line. */
const LONGEST_LINE = 10_000;

/** A line as code previews show it. */
export const rollerLine = (line: string) => line.replaceAll('\t', '  ').trimEnd();

/** A line of Markdown as plain text. Names such as snake_case and products such as 2*3*4 keep their signs. */
export const plainInline = (text: string) =>
  text
    .replace(/!\[[^\]]*\]\([^)]*\)/g, '')
    .replace(/\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/<br\s*\/?>/gi, ' ')
    .replace(/(\*\*|__)(?=\S)(.*?\S)\1/g, '$2')
    .replace(/(^|[^\w*])\*(?=\S)(.*?\S)\*(?!\*)/g, '$1$2')
    .replace(/(^|\W)_(?=\S)(.*?\S)_(?!\w)/g, '$1$2')
    .replace(/~~(.+?)~~/g, '$1')
    .replace(/`+([^`]+)`+/g, '$1')
    .replace(/\s+/g, ' ')
    .trim();

export const tableRow = (line: string) =>
  line
    .trim()
    .replace(/^\|/, '')
    .replace(/\|$/, '')
    .split('|')
    .map(plainInline)
    .filter(Boolean)
    .join(' · ');

/** "## Title ##" is only "Title". */
export function withoutClosing(heading: string): string {
  const text = heading.trimEnd();
  let end = text.length;
  while (text[end - 1] === '#') end--;
  return end < text.length && /\s/.test(text[end - 1] ?? '') ? text.slice(0, end) : text;
}

export function shortened(line: string): string {
  if (line.length <= LONGEST_LINE) return line;
  const cut = line.slice(0, LONGEST_LINE);
  const picture = cut.lastIndexOf('![');
  return picture >= 0 && !cut.includes(')', picture) ? cut.slice(0, picture) : cut;
}

function blockOf(line: string): PeekBlock {
  const heading = HEADING.exec(line);
  if (heading) return { kind: 'heading', text: plainInline(withoutClosing(heading[1]!)) };
  const bullet = BULLET.exec(line);
  if (bullet) return { kind: 'item', marker: '•', text: plainInline(bullet[1]!) };
  const numbered = NUMBERED.exec(line);
  if (numbered) return { kind: 'item', marker: `${numbered[1]}.`, text: plainInline(numbered[2]!) };
  const quote = QUOTE.exec(line);
  if (quote) return { kind: 'quote', text: plainInline(quote[1]!) };
  return { kind: 'text', text: line.trim().startsWith('|') ? tableRow(line) : plainInline(line) };
}

/** The first blocks of a Markdown text. */
export function documentPeek(text: string, most = MOST_BLOCKS): PeekBlock[] {
  const blocks: PeekBlock[] = [];
  let isCode = false;
  for (let start = 0; start <= text.length && blocks.length < most; ) {
    const found = text.indexOf('\n', start);
    const end = found < 0 ? text.length : found;
    const line = shortened(text.slice(start, end).replace(/\r$/, ''));
    start = end + 1;
    if (FENCE.test(line)) isCode = !isCode;
    else if (isCode || !(line.trim() === '' || RULE.test(line) || TABLE_DIVIDER.test(line))) {
      const block: PeekBlock = isCode ? { kind: 'code', text: rollerLine(line) } : blockOf(line);
      if (block.text) blocks.push(block);
    }
  }
  return blocks;
}
