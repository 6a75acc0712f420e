import { fenceAfter, lineAt, readFence, type Fence } from '@/foundation/fences';

/** A reply's text cut into prose and the fenced blocks that are drawn rather than shown as code. */
export type FencePart =
  | { type: 'text'; text: string; start: number }
  | {
      type: 'ui' | 'diagram';
      source: string;
      /** Where the opening line begins. */
      start: number;
      /** The closing line has arrived. */
      closed: boolean;
    };

const DRAWN: ReadonlyMap<string, 'ui' | 'diagram'> = new Map([
  ['ui', 'ui'],
  ['mermaid', 'diagram'],
]);

const BACKTICKS = /^[ \t]*(`+)[ \t]*\r?$/;

/** Whether a last line may still become the opening of a drawn block. */
function mayOpen(line: string): boolean {
  const [, word] = /^[ \t]*`+[ \t]*([a-z]*)\r?$/i.exec(line) ?? [];
  return word !== undefined && [...DRAWN.keys()].some((name) => name.startsWith(word.toLowerCase()));
}

const drawnType = ({ marks, word }: Fence) => (marks.startsWith('`') ? DRAWN.get(word.toLowerCase()) : undefined);

/**
 * Cuts a text into parts. `offset` is where it begins in the reply. A last line that may still become the opening of a
 * drawn block is left out.
 */
export function splitDrawnFences(text: string, offset = 0): FencePart[] {
  const isPlain = !text.includes('```') && !mayOpen(text.slice(text.lastIndexOf('\n') + 1));
  if (isPlain) return [{ type: 'text', text, start: offset }];

  const parts: FencePart[] = [];
  let pending = 0;
  const endText = (end: number) => {
    if (end > pending) parts.push({ type: 'text', text: text.slice(pending, end), start: offset + pending });
  };

  /** The marks of an open block of code, in which nothing is drawn. */
  let code = '';
  for (let start = 0; start < text.length; ) {
    const { line, next, isOpen } = lineAt(text, start);
    const fence = code ? null : readFence(line);
    const type = fence && drawnType(fence);
    if (type) {
      endText(start);
      const body = readBody(text, next, fence.marks.length);
      parts.push({ type, source: body.source, start: offset + start, closed: body.closed });
      if (!body.closed) return parts;
      pending = body.next;
      start = body.next;
      continue;
    }
    if (!code && isOpen && mayOpen(line)) {
      endText(start);
      return parts;
    }
    code = fenceAfter(line, code);
    start = next;
  }
  endText(text.length);
  return parts;
}

/** Reads a drawn block from the line after its opening one. */
function readBody(text: string, from: number, ticks: number) {
  for (let start = from; start < text.length; ) {
    const { line, next, isOpen } = lineAt(text, start);
    const closing = BACKTICKS.exec(line)?.[1]?.length ?? 0;
    const isClosed = closing >= ticks;
    // Fewer backticks at the very end may still grow.
    if (isClosed || (closing > 0 && isOpen)) return { source: text.slice(from, start), closed: isClosed, next };
    start = next;
  }
  return { source: text.slice(from), closed: false, next: text.length };
}
