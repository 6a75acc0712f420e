/*
 * Turns what somebody wrote on a code host into a flat list of pieces to draw one below the other.
 * `hostMarkdown` rewrites the text first and reports picture sizes on the way; `lexBlocks` then
 * makes tokens of it. Paragraphs are split up by `piecesOf`, quotes that open with an alert mark
 * get a title, and other blocks pass through whole.
 */
import type { Token, Tokens } from 'marked';

import type { Scheme } from '@/foundation/theme/palettes';
import { isWebAddress } from '@/message/readers/tolerant';
import { decodeReferences } from '@/foundation/character-references';
import { lexBlocks } from '@/prose/lexer';
import { drawsNothing } from '@/prose/prose-blocks';

import { hostMarkdown } from './host-markdown';

export interface HostPicture {
  src: string;
  alt: string;
  /** As its author wants it, in points. */
  width?: number;
  height?: number;
  /** The page that it leads to. */
  link?: string;
}

/** What is drawn by itself: some words, a picture, or any other block. */
export type ProsePiece =
  | { kind: 'words'; tokens: Token[]; small: boolean }
  | { kind: 'image'; image: HostPicture }
  | { kind: 'block'; block: Token };

/** The first line of a quote that hosts draw as a note of that kind. */
const ALERT = /^( *> *)\[!(note|tip|important|warning|caution)\][ \t]*(?:\n|$)/i;

export function pullMarkdown(text: string, scheme: Scheme): ProsePiece[] {
  // Filled while `hostMarkdown` runs and read afterwards by `piecesOf`. An address reported twice
  // keeps its last size.
  const sizes = new Map<string, Pick<HostPicture, 'width' | 'height'>>();
  const markdown = hostMarkdown(text, scheme, {
    smallPrint: true,
    // Decoded as in `piecesOf`, so that both use the same key: `a=1&amp;b=2` is stored as
    // `a=1&b=2`.
    imageSize: (address, width, height) => void sizes.set(decodeReferences(address), { width, height }),
  });
  return lexBlocks(markdown).flatMap((block): ProsePiece[] => {
    if (block.type === 'paragraph') return piecesOf(block.tokens ?? [], sizes);
    if (drawsNothing(block)) return [];
    const alert = block.type === 'blockquote' && ALERT.exec(block.raw);
    if (!alert) return [{ kind: 'block', block }];
    const [mark, quote = '', kind = ''] = alert;
    const title = kind[0]!.toUpperCase() + kind.slice(1).toLowerCase();
    // `> [!WARNING]` followed by `> It leaks` becomes `> **Warning**`, `>`, `> It leaks`. The bare
    // `>` keeps the title a paragraph of its own.
    const [titled = block] = lexBlocks(`${quote}**${title}**\n>\n${block.raw.slice(mark.length)}`);
    return [{ kind: 'block', block: titled }];
  });
}

function piecesOf(tokens: readonly Token[], sizes: ReadonlyMap<string, Pick<HostPicture, 'width' | 'height'>>): ProsePiece[] {
  const pieces: ProsePiece[] = [];
  let run: Token[] = [];
  let small = false;
  // Ends the current run of words. Trailing line breaks and runs of mere white space are dropped.
  // `run` gets a new array, as the pushed piece holds the old one.
  const flush = () => {
    while (run.at(-1)?.type === 'br') run.pop();
    if (run.some(({ raw }) => raw.trim())) pieces.push({ kind: 'words', tokens: run, small });
    run = [];
  };

  for (const token of tokens) {
    if (token.type === 'html' && (token.raw === '<sub>' || token.raw === '</sub>')) {
      // Must come before `small` changes, or the words so far would take on the new size.
      flush();
      small = token.raw === '<sub>';
      continue;
    }
    // Only a link around a single token can be a linked picture; with words beside the picture it
    // stays among the words.
    const link = token.type === 'link' && token.tokens?.length === 1 ? (token as Tokens.Link) : undefined;
    const judged = link?.tokens[0] ?? token;
    if (judged.type !== 'image') {
      // A line break at the start of a run would only add an empty line.
      if (token.type !== 'br' || run.length > 0) run.push(token);
      continue;
    }
    const src = decodeReferences(judged.href);
    const alt = judged.text as string;
    if (isWebAddress(src)) {
      flush();
      const page = link && decodeReferences(link.href);
      pieces.push({
        kind: 'image',
        image: { src, alt: decodeReferences(alt), ...sizes.get(src), ...(isWebAddress(page) && { link: page }) },
      });
    } else if (alt) run.push({ type: 'text', raw: alt, text: alt });
  }
  flush();
  return pieces;
}
