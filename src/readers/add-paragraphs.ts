import { paragraphs } from './inline-markdown';
import type { Page } from './page';

/** Characters that are written at a time. A longer paragraph becomes several, so that its start is shown at least. */
const STRETCH = 32_768;

function stretchEnd(text: string, start: number): number {
  const most = start + STRETCH;
  if (most >= text.length) return text.length;
  const stretch = text.slice(start, most);
  const gap = stretch.lastIndexOf('\n\n');
  const end = gap > 0 ? gap : stretch.lastIndexOf('\n');
  return end > 0 ? start + end : most;
}

/** Adds as much of a plain text as the page takes, for `inPieces`. */
export function* addParagraphs(page: Page, text: string): Generator<void, void> {
  const lines = text.replace(/\r\n?/g, '\n');
  for (let start = 0; start < lines.length && !page.clipped; ) {
    const end = stretchEnd(lines, start);
    for (const paragraph of paragraphs(lines.slice(start, end)).split('\n\n')) page.add(paragraph);
    start = end;
    yield;
  }
}
