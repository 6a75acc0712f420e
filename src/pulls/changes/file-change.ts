import type { DiffFile, DiffHunk } from '@/readers/contents';
import { readDiffInPieces } from '@/readers/unified-diff';

/** One changed file of a pull request. */
export interface FileChange {
  /** After the change. */
  path: string;
  previousPath?: string;
  kind: 'modified' | 'added' | 'deleted' | 'renamed';
  /** Of all its lines, also those that are not shown. */
  added: number;
  removed: number;
  binary: boolean;
  /** Empty for a file that is too large to be shown. */
  hunks: DiffHunk[];
  tooLarge: boolean;
  /** Its own part of the patch. */
  patch?: string;
}

const GIT = 'diff --git ';
const LONGEST_LINE = 2000;
/** The new side of a git line, when its path stands in quotes. */
const QUOTED_PATH = / "b\/((?:[^"\\]|\\.)*)"\r?$/;

/**
 * The changes of a patch, one after the other. Each step reads only as much as the next change needs; null is a pause
 * within a long one.
 */
export function* changesInPieces(patch: string): Generator<FileChange | null> {
  for (const section of sectionsOf(patch)) yield* readSection(section);
}

/** The changes of a patch, each read when it is asked for. */
export function* readChanges(patch: string): Generator<FileChange> {
  for (const change of changesInPieces(patch)) if (change) yield change;
}

/** Only a line feed begins a line here: a file may hold any other sign that looks like a line's end. */
function* sectionsOf(patch: string): Generator<string> {
  let start = lineAt(patch, GIT, 0);
  if (start < 0) return void (yield patch);
  while (start >= 0) {
    const next = lineAt(patch, GIT, start + 1);
    yield patch.slice(start, next < 0 ? undefined : next);
    start = next;
  }
}

/** Where the next line with this beginning starts; -1 when there is none. */
function lineAt(text: string, beginning: string, from: number): number {
  if (from === 0 && text.startsWith(beginning)) return 0;
  const found = text.indexOf(`\n${beginning}`, Math.max(from - 1, 0));
  return found < 0 ? -1 : found + 1;
}

function* readSection(section: string): Generator<FileChange | null> {
  const firstEnd = section.indexOf('\n');
  const first = firstEnd < 0 ? section : section.slice(0, firstEnd);
  const quoted = first.startsWith(GIT) ? QUOTED_PATH.exec(first)?.[1] : undefined;
  const readable = quoted === undefined ? section : `${GIT}a/${quoted} b/${quoted}${section.slice(first.length)}`;

  const reading = readDiffInPieces(readable);
  let step: ReturnType<typeof reading.next>;
  try {
    while (!(step = reading.next()).done) yield null;
  } catch {
    // It names no file.
    return;
  }
  const { files, clipped } = step.value;
  const patches = patchesOf(section, files.length);
  for (const [index, file] of files.entries()) yield changeOf(file, { isQuoted: quoted !== undefined, clipped, patch: patches[index] });
}

interface SectionFacts {
  isQuoted: boolean;
  /** Lines of the section were left out. */
  clipped: boolean;
  patch: string | undefined;
}

function changeOf(file: DiffFile, { isQuoted, clipped, patch }: SectionFacts): FileChange {
  const { name, renamedFrom, state, added, removed, binary, hunks } = file;
  const tooLarge = clipped || hunks.some(({ lines }) => lines.some(({ text }) => text.length > LONGEST_LINE));
  const previousPath = renamedFrom?.startsWith('"') ? unquoted(renamedFrom) : renamedFrom;
  return {
    path: isQuoted || name.startsWith('"') ? unquoted(name) : name,
    ...(previousPath !== undefined && { previousPath }),
    kind: state === 'changed' ? 'modified' : state,
    added,
    removed,
    binary,
    hunks: tooLarge ? [] : hunks,
    tooLarge,
    ...(patch !== undefined && { patch }),
  };
}

/** The part of a section that belongs to each of its files. None when they can't be told apart. */
function patchesOf(section: string, count: number): string[] {
  if (count === 1) return [section];
  const starts: number[] = [];
  for (let at = lineAt(section, '--- ', 0); at >= 0; at = lineAt(section, '--- ', at + 1)) {
    const second = section.indexOf('\n', at) + 1;
    const third = section.indexOf('\n', second) + 1;
    if (second > 0 && third > 0 && section.startsWith('+++ ', second) && section.startsWith('@@ ', third)) starts.push(at);
  }
  return starts.length === count ? starts.map((start, index) => section.slice(start, starts[index + 1])) : [];
}

/** A path as git writes it when it holds quotes, controls or letters beyond ASCII. */
function unquoted(path: string): string {
  const written = path.startsWith('"') ? path.slice(1).replace(/"$/, '') : path;
  const bytes = written.replace(/%|\\(?:([0-7]{3})|(["\\]))/g, (found, octal?: string, sign?: string) => {
    if (octal === undefined) return sign ?? encodeURIComponent(found);
    return `%${(parseInt(octal, 8) & 255).toString(16).padStart(2, '0')}`;
  });
  try {
    return decodeURIComponent(bytes);
  } catch {
    return written;
  }
}
