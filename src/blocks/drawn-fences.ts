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

const OPENING = /^[ \t]*(`{3,}|~{3,})[ \t]*([^\s`]*)[^`]*$/;
const BACKTICKS = /^[ \t]*(`+)[ \t]*$/;

/** Whether a last line may still become the opening of a drawn block. */
function mayOpen(line: string): boolean {
  const [, word] = /^[ \t]*`+[ \t]*([a-z]*)$/i.exec(line) ?? [];
  return word !== undefined && [...DRAWN.keys()].some((name) => name.startsWith(word.toLowerCase()));
}

interface Opening {
  fence: string;
  word: string;
  /** Set for a block that is drawn. */
  type?: 'ui' | 'diagram';
}

function readOpening(line: string): Opening | null {
  const [, fence, word = ''] = OPENING.exec(line) ?? [];
  return fence === undefined
    ? null
    : { fence, word, type: fence.startsWith('`') ? DRAWN.get(word.toLowerCase()) : undefined };
}

/** The line that begins at `start`, and where the next one begins. The last line may lack its line feed. */
function lineAt(text: string, start: number) {
  const feed = text.indexOf('\n', start);
  const isOpen = feed < 0;
  return { line: text.slice(start, isOpen ? undefined : feed), next: isOpen ? text.length : feed + 1, isOpen };
}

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

  /** A block of code: nothing in it is drawn. */
  let foreign: string | null = null;
  for (let start = 0; start < text.length; ) {
    const { line, next, isOpen } = lineAt(text, start);
    const opening = readOpening(line);
    if (foreign !== null) {
      if (opening?.word === '' && opening.fence.startsWith(foreign)) foreign = null;
    } else if (opening?.type) {
      endText(start);
      const body = readBody(text, next, opening.fence.length);
      parts.push({ type: opening.type, source: body.source, start: offset + start, closed: body.closed });
      if (!body.closed) return parts;
      pending = body.next;
      start = body.next;
      continue;
    } else if (isOpen && mayOpen(line)) {
      endText(start);
      return parts;
    } else if (opening) {
      foreign = opening.fence;
    }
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
