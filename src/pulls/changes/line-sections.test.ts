/*
 * Checks how the lines of a change are cut into sections, paired for the split view and turned
 * into rows of the list. Most inputs are small patches sent through the real reader, so numbers
 * and headings come from hunk headers; the rest are bare objects with just the fields that the
 * tested function reads.
 */
import { expect, test } from 'vitest';

import { readChanges } from './file-change';
import { filesRows, rowsInView, toggledAll, type FilesRow } from './files-rows';
import { changeSections, pairedLines, splitSections, startsFolded } from './line-sections';

const hunksOf = (...lines: string[]) => [...readChanges(['diff --git a/x b/x', ...lines].join('\n'))][0]!;

test('lines come in short sections, and headings say what was left out', () => {
  const change = hunksOf(
    '@@ -1,40 +1,41 @@ start()',
    '+\tä早',
    ...Array<string>(40).fill(' x'),
    '@@ -71 +72 @@',
    '-x',
    '+y',
    '@@ -73 +74,0 @@ end()',
    '-z',
  );
  const { sections, widest, digits } = changeSections(change);
  expect(sections.map(({ heading, lines }) => [heading, lines.length])).toEqual([
    ['Line 1 · start()', 16],
    [undefined, 16],
    [undefined, 9],
    ['Line 71 · 30 unchanged lines skipped', 2],
    ['Line 73 · 1 unchanged line skipped · end()', 1],
  ]);
  // The tab counts 4 columns, ä 1 and 早 2, which makes 7. The largest number is 74.
  expect({ widest, digits }).toEqual({ widest: 7, digits: 2 });
  expect(splitSections(change).map(({ heading }) => heading)).toEqual(['start()', undefined, undefined, 'Line 71', 'end()']);
});

test.each([
  ['---+', ['-+', '-', '-']],
  ['+-', ['+', '-']],
  [' -+ ', ['  ', '-+', '  ']],
])('lines %j stand side by side', (marks, pairs) => {
  const kinds = { '+': 'added', '-': 'removed', ' ': 'context' } as const;
  const lines = [...marks].map((mark) => ({ kind: kinds[mark as '+'], text: mark }));
  // Each text is its own mark, so a pair spells its two sides. A context line stands on both, and
  // a removed line after an added one starts a new pair.
  expect(pairedLines(lines).map(({ left, right }) => (left?.text ?? '') + (right?.text ?? ''))).toEqual(pairs);
});

test('many files or lines open folded; a path that changed twice has two cards, folded as one', () => {
  const files = (count: number, added: number) => Array.from({ length: count }, () => ({ added, removed: 0 }));
  // Five files exceed the limit of 4, and 4 * 51 = 204 lines the limit of 200; exactly 200 still
  // opens.
  expect([files(5, 2), files(4, 51), files(4, 50)].map(startsFolded)).toEqual([true, true, false]);

  const changes = ['-old', '+new'].map((line) => {
    const change = hunksOf(line.startsWith('-') ? '@@ -1 +0,0 @@' : '@@ -0,0 +1 @@', line);
    return { change, layout: changeSections(change), offset: { get: () => 0 } as never };
  });
  const rows = filesRows(changes, new Map(), false);
  // Two cards of three rows each: file, lines and end. The place in the key keeps them apart
  // though the path is the same.
  expect(new Set(rows.map(({ key }) => key)).size).toBe(6);
  expect(rows.flatMap((row) => (row.kind === 'lines' ? row.section.lines[0]!.text : []))).toEqual(['old', 'new']);
  expect(filesRows(changes, toggledAll(changes, new Map()), true).map(({ kind }) => kind)).toEqual(['file', 'file']);
});

test('all rows that a window can show are drawn at once, and of long changes no more', () => {
  const file = { kind: 'file' } as FilesRow;
  const lines = { kind: 'lines', section: { lines: Array(16) } } as unknown as FilesRow;
  const folded = Array<FilesRow>(40).fill(file);
  // A folded file takes at least 62 points, and 844 / 62 is about 13.6, so the 14th row fills the
  // window.
  expect([rowsInView([], 844), rowsInView(folded.slice(0, 8), 844), rowsInView(folded, 844)]).toEqual([0, 8, 14]);
  // After the file 782 points are left. A section takes 16 * 16 = 256, so the fourth one fills
  // them.
  expect(rowsInView([file, ...Array<FilesRow>(40).fill(lines)], 844)).toBe(5);
});
