import type { Token, Tokens } from 'marked';

import { lexBlocks } from '@/prose/lexer';

import { isPictureAddress } from './page';

/** What may look like a picture and is none. */
const OPAQUE: ReadonlySet<string> = new Set(['code', 'codespan', 'html', 'def']);

interface Picture {
  raw: string;
  inLink: boolean;
}

/** The pictures and what may look like them, in the order of the text. */
function* partsOf(tokens: readonly Token[], inLink = false): Generator<Picture & { remote: boolean }> {
  for (const token of tokens) {
    if (token.type === 'image') yield { raw: token.raw, inLink, remote: !isPictureAddress(token.href as string) };
    else if (OPAQUE.has(token.type)) yield { raw: token.raw, inLink, remote: false };
    else if (token.type === 'list') for (const item of (token as Tokens.List).items) yield* partsOf(item.tokens, inLink);
    else if (token.type === 'table')
      for (const cell of [token.header, ...token.rows].flat() as Tokens.TableCell[]) yield* partsOf(cell.tokens, inLink);
    else if ('tokens' in token && token.tokens) yield* partsOf(token.tokens, inLink || token.type === 'link');
  }
}

/** In lists and quotes, a text that goes over lines has their marks between them; in tables, "|" has a backslash. */
const asWritten = (raw: string) =>
  new RegExp(
    raw
      .replace(/[.*+?^${}()[\]\\/-]/g, '\\$&')
      .replace(/(?<!\s)\s*\n\s*/g, '[\\s>]*')
      .replaceAll('|', '\\\\?\\|'),
    'g',
  );

/** Where the label in "![label](address)" ends. */
function labelEnd(raw: string): number {
  let depth = 0;
  for (const { 0: sign, index } of raw.matchAll(/\\.|[[\]]/gs)) {
    if (sign === '[') depth++;
    else if (sign === ']' && --depth === 0) return index;
  }
  return raw.length;
}

function asLink({ raw, inLink }: Picture): string {
  const end = labelEnd(raw);
  const label = raw.slice(2, end).replace(/\s+/g, ' ').trim() || 'Picture';
  return inLink ? label : `[${label}]${raw.slice(end + 1)}`;
}

/** Links in place of pictures from elsewhere: loading them would tell whoever keeps them that the file was opened. */
export function withoutRemotePictures(markdown: string): string {
  if (!markdown.includes('![')) return markdown;
  let written = '';
  let from = 0;
  let isRemote = false;
  for (const part of partsOf(lexBlocks(markdown))) {
    const pattern = asWritten(part.raw);
    pattern.lastIndex = from;
    const found = pattern.exec(markdown);
    if (part.remote) isRemote = true;
    if (!found) continue;
    const end = found.index + found[0].length;
    written += markdown.slice(from, part.remote ? found.index : end);
    if (part.remote) written += asLink({ raw: found[0].includes('\n') ? part.raw : found[0], inLink: part.inLink });
    from = end;
  }
  written += markdown.slice(from);
  // A picture that was not found again, or came out of what was written, must not load either.
  if (isRemote && [...partsOf(lexBlocks(written))].some(({ remote }) => remote)) return written.replaceAll('![', '!\\[');
  return written;
}
