export interface Fence {
  marks: string;
  /** The language that it names. */
  word: string;
}

/** Reads a line that begins or ends a fenced block. */
export function readFence(line: string): Fence | null {
  const [, marks, word = ''] = /^[ \t]*(`{3,}|~{3,})[ \t]*([^\s`]*)[^`]*$/.exec(line) ?? [];
  return marks === undefined ? null : { marks, word };
}

/**
 * In Markdown that is shown as code, a fence that names a language begins code of its own, though its marks are no
 * shorter. They stand behind the outer ones and a blank.
 */
const HOLDS_FENCES = /^(?:markdown|md|mdx)$/i;

/** Whether a fence in the text begins such code. */
export const beginsMarkdown = (text: string) => /(?:`{3}|~{3})[ \t]*(?:markdown|mdx?)\b/i.test(text);

/** The marks of the blocks that are open behind a line, given those before it. Empty outside of blocks. */
export function fenceAfter(line: string, open: string): string {
  const fence = readFence(line);
  if (!fence) return open;
  if (!open) return HOLDS_FENCES.test(fence.word) ? `${fence.marks} ` : fence.marks;
  const [outer, inner] = open.split(' ') as [string, string?];
  if (fence.word !== '') return inner === '' && fence.marks.startsWith(outer) ? `${outer} ${fence.marks}` : open;
  if (!fence.marks.startsWith(inner || outer)) return open;
  return inner ? `${outer} ` : '';
}

/** The line that begins at `start`, and where the next one begins. The last line may lack its line feed. */
export function lineAt(text: string, start: number) {
  const feed = text.indexOf('\n', start);
  const isOpen = feed < 0;
  return { line: text.slice(start, isOpen ? undefined : feed), next: isOpen ? text.length : feed + 1, isOpen };
}
