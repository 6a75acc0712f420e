/*
 * Checks how a diff text becomes a list of files with numbered lines. The helper joins its
 * arguments with line feeds and runs them through readDiff, so each argument is one line. Tests
 * that need the clipped flag or other line ends call readDiff themselves.
 */
import { expect, test } from 'vitest';

import { readDiff } from './unified-diff';

const files = (...lines: string[]) => readDiff(lines.join('\n')).files;

test('lines are numbered on both sides, and markers of a missing last line end count for nothing', () => {
  // The last empty string is an empty line, which still counts as context: the hunk promised three
  // lines a side, and it is the third, numbered 6 and 6.
  const [file] = files('@@ -4,3 +4,3 @@ function a()', ' one', '-two', '\\ No newline at end of file', '+2', '');
  expect(file).toEqual({
    name: 'Untitled',
    state: 'changed',
    binary: false,
    added: 1,
    removed: 1,
    hunks: [
      {
        heading: 'function a()',
        lines: [
          { kind: 'context', text: 'one', before: 4, after: 4 },
          { kind: 'removed', text: 'two', before: 5 },
          { kind: 'added', text: '2', after: 5 },
          { kind: 'context', text: '', before: 6, after: 6 },
        ],
      },
    ],
  });
});

test('what git says about files without lines', () => {
  // The last two lines start no fourth file, as gone.txt has no hunk yet and keeps the name it
  // has.
  const found = files(
    'diff --git a/old b/new name',
    'rename from old',
    'rename to new name',
    'diff --git a/x b/pic.png b/x b/pic.png',
    'Binary files a/pic.png and b/pic.png differ',
    'diff --git a/gone.txt b/gone.txt',
    'deleted file mode 100644',
    '--- a/gone.txt',
    '+++ /dev/null',
    '--- "a/with blank"\t2025',
    '+++ /dev/null',
  );
  expect(found.map(({ name, state, binary, renamedFrom }) => [name, state, binary, renamedFrom])).toEqual([
    ['new name', 'renamed', false, 'old'],
    ['x b/pic.png', 'changed', true, undefined],
    ['gone.txt', 'deleted', false, undefined],
  ]);
});

test('two plain diffs in a row are two files', () => {
  // Counts left out mean 1, so the hunk is used up after "+b" and the next "---" isn't taken for a
  // removed line.
  const hunk = ['@@ -1 +1 @@', '-a', '+b'];
  expect(files('--- a/one', '+++ b/one', ...hunk, '--- "a/the other"', '+++ "b/the other"', ...hunk).map(({ name }) => name)).toEqual(['one', 'the other']);
});

test('a carriage return hides no changes', () => {
  const [file] = files('@@ -1,2 +1,3 @@\r', '-a\r', '-b', '+a\rstill a', '+evil()', '+b');
  expect([file?.added, file?.removed]).toEqual([3, 2]);
  // Without a line feed in the whole text, carriage returns do end lines.
  expect(readDiff('@@ -1 +1 @@\r-a\r+b').files[0]).toMatchObject({ added: 1, removed: 1 });
});

test('a long diff is cut, but counted whole', () => {
  const { files: [file], clipped } = readDiff(`@@ -0,0 +1,4001 @@\n${'+x\n'.repeat(4001)}`);
  expect([clipped, file?.added, file?.hunks[0]?.lines.length]).toEqual([true, 4001, 4000]);
});

test('a text without changes is refused', () => {
  expect(() => readDiff('')).toThrow('No changes in it.');
});
