import type { HunkLine } from '@/readers/contents';

import type { FileChange } from './file-change';

/** So many lines make one row of the list, which draws only the rows near the screen. */
const SECTION_LINES = 16;

/** Some lines of one hunk, in order. */
export interface LineSection {
  /** Only the first section of a hunk has one. */
  heading?: string;
  lines: HunkLine[];
}

export interface FileLayout {
  sections: LineSection[];
  /** The width of the widest line, in columns. */
  widest: number;
  /** Of the largest line number. */
  digits: number;
}

export function changeSections({ hunks }: Pick<FileChange, 'hunks'>): FileLayout {
  const sections: LineSection[] = [];
  let widest = 0;
  let largest = 0;
  let nextOld = 1;
  /** How many more lines the new file has than the old one, as far as it has been read. */
  let drift = 0;

  for (const { heading, lines } of hunks) {
    const first = lines[0];
    if (!first) continue;
    const shown = first.after ?? first.before ?? 1;
    const old = first.before ?? shown - drift;
    const skipped = sections.length > 0 ? old - nextOld : 0;
    const words = [
      `Line ${shown}`,
      skipped > 0 && `${skipped} unchanged ${skipped === 1 ? 'line' : 'lines'} skipped`,
      heading,
    ];

    nextOld = old;
    for (const { kind, text, before, after } of lines) {
      if (before !== undefined) nextOld++;
      if (kind === 'added') drift++;
      else if (kind === 'removed') drift--;
      widest = Math.max(widest, columnsOf(text));
      largest = Math.max(largest, before ?? 0, after ?? 0);
    }
    for (const part of inParts(lines, SECTION_LINES)) sections.push({ lines: part });
    sections.at(-Math.ceil(lines.length / SECTION_LINES))!.heading = words.filter(Boolean).join(' · ');
  }
  return { sections, widest, digits: String(largest).length };
}

function columnsOf(text: string): number {
  if (/^[ -~]*$/.test(text)) return text.length;
  let columns = 0;
  for (let at = 0; at < text.length; at++) {
    const code = text.charCodeAt(at);
    columns += code === 9 ? 4 : code > 255 ? 2 : 1;
  }
  return columns;
}

function inParts<T>(list: readonly T[], size: number): T[][] {
  const parts: T[][] = [];
  for (let start = 0; start < list.length; start += size) parts.push(list.slice(start, start + size));
  return parts;
}

/** What stands side by side: a line before and after the change. */
export interface LinePair {
  left?: HunkLine;
  right?: HunkLine;
}

export function pairedLines(lines: readonly HunkLine[]): LinePair[] {
  const pairs: LinePair[] = [];
  let removed: HunkLine[] = [];
  let added: HunkLine[] = [];
  const flush = () => {
    for (let at = 0; at < Math.max(removed.length, added.length); at++) pairs.push({ left: removed[at], right: added[at] });
    removed = [];
    added = [];
  };
  for (const line of lines) {
    if (line.kind === 'added') added.push(line);
    else {
      if (line.kind === 'context' || added.length > 0) flush();
      if (line.kind === 'removed') removed.push(line);
      else pairs.push({ left: line, right: line });
    }
  }
  flush();
  return pairs;
}

export interface SplitSection {
  heading?: string;
  pairs: LinePair[];
}

export function splitSections({ hunks }: Pick<FileChange, 'hunks'>): SplitSection[] {
  return hunks.flatMap(({ heading, lines }) => {
    const first = lines[0];
    return inParts(pairedLines(lines), SECTION_LINES).map((pairs, index) => ({
      pairs,
      ...(index === 0 && { heading: heading || `Line ${first?.after ?? first?.before ?? 1}` }),
    }));
  });
}

export const totals = (changes: readonly Pick<FileChange, 'added' | 'removed'>[]) => ({
  added: changes.reduce((sum, { added }) => sum + added, 0),
  removed: changes.reduce((sum, { removed }) => sum + removed, 0),
});

const MOST_OPEN_FILES = 4;
const MOST_OPEN_LINES = 200;

/** Whether a list of changes opens with every file folded. */
export function startsFolded(changes: readonly Pick<FileChange, 'added' | 'removed'>[]): boolean {
  const { added, removed } = totals(changes);
  return changes.length > MOST_OPEN_FILES || added + removed > MOST_OPEN_LINES;
}
