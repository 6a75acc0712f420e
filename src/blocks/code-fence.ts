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

/** The marks of the block that is open behind a line, given those before it. Empty outside of blocks. */
export function fenceAfter(line: string, open: string): string {
  const fence = readFence(line);
  if (!fence) return open;
  if (!open) return fence.marks;
  return fence.word === '' && fence.marks.startsWith(open) ? '' : open;
}

/** The line that begins at `start`, and where the next one begins. The last line may lack its line feed. */
export function lineAt(text: string, start: number) {
  const feed = text.indexOf('\n', start);
  const isOpen = feed < 0;
  return { line: text.slice(start, isOpen ? undefined : feed), next: isOpen ? text.length : feed + 1, isOpen };
}
