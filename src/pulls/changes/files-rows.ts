import type { SharedValue } from 'react-native-reanimated';

import type { FileChange } from './file-change';
import { splitSections, startsFolded, type LineSection, type SplitSection } from './line-sections';
import type { ReadChange } from './patch-reading';

/** One row of the list of files. */
export type FilesRow = { key: string } & (
  | { kind: 'file'; file: FileChange; expanded: boolean }
  | { kind: 'lines'; section: LineSection; digits: number; widest: number; offset: SharedValue<number> }
  | ({ kind: 'split' } & SplitSection)
  /** Closes the card of an expanded file. */
  | { kind: 'end'; message?: string }
);

/** What the person folded and unfolded, by path. It holds on all pages. */
export type FoldChoices = ReadonlyMap<string, boolean>;

/** Whether a file is expanded: as was chosen, or as the page opens. */
export function expansionOf(changes: readonly ReadChange[], choices: FoldChoices): (path: string) => boolean {
  const opens = !startsFolded(changes.map(({ change }) => change));
  return (path) => choices.get(path) ?? opens;
}

/** The choices after a press on the button for all files. */
export function toggledAll(changes: readonly ReadChange[], choices: FoldChoices): FoldChoices {
  const isExpanded = expansionOf(changes, choices);
  const opens = !changes.some(({ change }) => isExpanded(change.path));
  return new Map(changes.map(({ change }) => [change.path, opens]));
}

/** The rows of all files, with their lines one below the other or, split, side by side. */
export function filesRows(changes: readonly ReadChange[], choices: FoldChoices, split: boolean): FilesRow[] {
  const isExpanded = expansionOf(changes, choices);
  return changes.flatMap((read, place) => {
    const { change } = read;
    const expanded = isExpanded(change.path);
    // git tells a file that became a link as two changes of one path.
    const id = `${place}:${change.path}`;
    const file: FilesRow = { key: `file:${id}`, kind: 'file', file: change, expanded };
    if (!expanded) return [file];
    const lines = split ? splitRows(change, id) : lineRows(read, id);
    return [file, ...lines, { key: `end:${id}`, kind: 'end' as const, message: lines.length > 0 ? undefined : emptyWords(change) }];
  });
}

const lineRows = ({ layout: { sections, digits, widest }, offset }: ReadChange, id: string) =>
  sections.map(
    (section, index): FilesRow => ({ key: `line:${index}:${id}`, kind: 'lines', section, digits, widest, offset }),
  );

const splitRows = (change: FileChange, id: string) =>
  splitSections(change).map((section, index): FilesRow => ({ key: `split:${index}:${id}`, kind: 'split', ...section }));

function emptyWords({ binary, tooLarge }: FileChange): string {
  if (binary) return 'Binary file. No text to show.';
  return tooLarge ? 'These changes are too large to show.' : 'No lines changed.';
}

/** The least that a row takes, and a line of code, in points. */
const LEAST = { file: 62, end: 12, line: 16 };

function leastHeight(row: FilesRow): number {
  if (row.kind === 'lines') return row.section.lines.length * LEAST.line;
  return row.kind === 'split' ? row.pairs.length * LEAST.line : LEAST[row.kind];
}

/** How many of the first rows may be seen at once in a window of this height. */
export function rowsInView(rows: readonly FilesRow[], height: number): number {
  let room = height;
  const last = rows.findIndex((row) => (room -= leastHeight(row)) <= 0);
  return last < 0 ? rows.length : last + 1;
}
