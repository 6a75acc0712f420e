import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import type { DiffContent, DiffFile, DiffHunk } from './contents';

/** The heading is a line of the file, so it may hold any sign, also those that other programs end lines with. */
const HUNK = /^@@ -(\d+)(?:,(\d+))? \+(\d+)(?:,(\d+))? @@ ?(.*)$/s;
const GIT = 'diff --git ';

/** A carriage return inside a line must not end it: whatever follows would be hidden from the reader of the changes. */
function* linesOf(text: string): Generator<string> {
  const end = text.includes('\n') ? '\n' : '\r';
  for (let start = 0; ; ) {
    const found = text.indexOf(end, start);
    const line = text.slice(start, found < 0 ? undefined : found);
    yield end === '\n' && line.endsWith('\r') ? line.slice(0, -1) : line;
    if (found < 0) return;
    start = found + 1;
  }
}

/** So many lines are read without a pause. */
const STRETCH = 1000;

/**
 * The second path of "diff --git a/PATH b/PATH". Paths without these prefixes can't be told apart. A path may itself hold
 * " b/", but unless the file has moved, both are the same.
 */
function nameInGitLine(line: string): string {
  const half = (line.length - GIT.length - 1) / 2;
  const [before, after] = [line.slice(GIT.length, GIT.length + half), line.slice(-half)];
  if (before.startsWith('a/') && after === before.replace('a/', 'b/')) return after.slice(2);
  const first = line.indexOf(' a/', GIT.length - 1);
  const second = line.lastIndexOf(' b/', line.length - 4);
  return first >= 0 && second > first + 3 ? line.slice(second + 3) : '';
}

/** The path of a "---" or "+++" line; empty when the file isn't there. */
function pathIn(line: string): string {
  const path = line.slice(4).replace(/\t.*$/s, '').trim().replace(/^"/, '').replace(/"$/, '');
  return path === '/dev/null' ? '' : path.replace(/^[ab]\//, '');
}

function readHeader(file: DiffFile, line: string) {
  if (line.startsWith('--- ')) {
    const path = pathIn(line);
    if (!path) file.state = 'added';
    else file.name ||= path;
  } else if (line.startsWith('+++ ')) {
    const path = pathIn(line);
    if (!path) file.state = 'deleted';
    else file.name = path;
  } else if (line.startsWith('new file mode')) file.state = 'added';
  else if (line.startsWith('deleted file mode')) file.state = 'deleted';
  else if (line.startsWith('rename from ')) {
    file.state = 'renamed';
    file.renamedFrom = line.slice('rename from '.length);
  } else if (/^(?:rename|copy) to /.test(line)) file.name = line.slice(line.indexOf(' to ') + ' to '.length);
  else if (line.startsWith('Binary files ') || line.startsWith('GIT binary patch')) file.binary = true;
}

/** Reads the changes of a unified diff, plain or as git writes it. */
export function readDiff(text: string): DiffContent {
  const reading = readDiffInPieces(text);
  for (;;) {
    const step = reading.next();
    if (step.done) return step.value;
  }
}

/** The same with pauses, in which an app can answer a finger. */
export function* readDiffInPieces(text: string): Generator<void, DiffContent> {
  const files: DiffFile[] = [];
  let hunk: DiffHunk | null = null;
  /** The numbers of the next lines, and how many of the hunk's lines are still to come. */
  let before = 0;
  let after = 0;
  let oldLeft = 0;
  let newLeft = 0;
  let kept = 0;
  let clipped = false;

  const begin = (name = ''): DiffFile => {
    const file: DiffFile = { name, state: 'changed', binary: false, added: 0, removed: 0, hunks: [] };
    files.push(file);
    return file;
  };

  let read = 0;
  for (const line of linesOf(text)) {
    if (++read % STRETCH === 0) yield;
    const file = files.at(-1);
    const marker = line[0] ?? ' ';
    if (file && hunk && (oldLeft > 0 || newLeft > 0) && ' +-\\'.includes(marker)) {
      if (marker === '\\') continue;
      const isOld = marker !== '+';
      const isNew = marker !== '-';
      if (!isOld) file.added++;
      if (!isNew) file.removed++;
      if (kept < LIMITS.diffLines) {
        kept++;
        hunk.lines.push({
          kind: !isOld ? 'added' : !isNew ? 'removed' : 'context',
          text: line.slice(1),
          ...(isOld && { before }),
          ...(isNew && { after }),
        });
      } else clipped = true;
      if (isOld) {
        before++;
        oldLeft--;
      }
      if (isNew) {
        after++;
        newLeft--;
      }
      continue;
    }

    hunk = null;
    const found = HUNK.exec(line);
    if (found) {
      const [, oldStart, oldCount = '1', newStart, newCount = '1', heading = ''] = found;
      [before, after, oldLeft, newLeft] = [oldStart, newStart, oldCount, newCount].map(Number) as [number, number, number, number];
      hunk = { heading: heading.trim(), lines: [] };
      (file ?? begin()).hunks.push(hunk);
    } else if (line.startsWith(GIT)) begin(nameInGitLine(line));
    else if (line.startsWith('--- ') && (!file || file.hunks.length > 0)) readHeader(begin(), line);
    else if (file) readHeader(file, line);
  }

  const changed = files.filter(({ name, hunks }) => name !== '' || hunks.length > 0);
  if (changed.length === 0) throw new FileProblem('empty', 'No changes in it.');
  for (const file of changed) file.name ||= 'Untitled';
  return { view: 'diff', files: changed, clipped };
}
