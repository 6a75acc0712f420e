/*
 * Checks the patch reader against git itself and against small patches written by hand. Two tests
 * build throwaway repositories, let git report the changes in a machine-readable form, and expect
 * the reader to find the same paths in the same order from the ordinary diff. The others pin down
 * renames, undecodable paths, the size limits and the pauses within a long file.
 */
import { execFileSync } from 'node:child_process';
import { chmodSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { expect, test } from 'vitest';

import { changesInPieces, readChanges } from './file-change';

const read = (...lines: string[]) => [...readChanges(lines.join('\n'))];

/** The same numbers in every run. */
function dice(seed: number) {
  // The seed is shared by all rolls of one dice, so an added or reordered roll changes every edit
  // after it. It must not start at 0, which would stay 0 for ever. From 7 the first roll(8) is
  // 337897 % 8 = 1. The products stay far below 2 ** 53, so they are exact.
  return (sides: number) => {
    seed = (seed * 48271) % 2147483647;
    return seed % sides;
  };
}

/** Lines that look like a patch, or that other readers take for two. */
const TRICKS = ['diff --git a/x b/x', '--- a/x', '+++ b/x', '@@ -1,2 +1,2 @@', '-- x', '++ x', 'a\rb', 'a\u2028diff --git a/y b/y', '\\ No', '', 'c\r'];

type Git = (...call: string[]) => string;

function inRepository(work: (folder: string, git: Git) => void) {
  const folder = mkdtempSync(path.join(tmpdir(), 'changes-'));
  // The arguments go to git without a shell, so quotes, spaces and percent signs arrive unchanged.
  // Output beyond maxBuffer would throw.
  const git: Git = (...call) => execFileSync('git', call, { cwd: folder, encoding: 'utf8', maxBuffer: 1e8 });
  try {
    git('init', '--quiet');
    // Keeps git from converting line ends, as some trick lines hold carriage returns that must
    // survive.
    git('config', 'core.autocrlf', 'false');
    // The work must be synchronous: the folder is removed as soon as it returns or throws.
    work(folder, git);
  } finally {
    rmSync(folder, { recursive: true });
  }
}

test('random edits of real files read as git counts them, line by line', () =>
  inRepository((folder, git) => {
    const roll = dice(7);
    for (const side of ['a', 'b']) mkdirSync(path.join(folder, side, 'piers b'), { recursive: true });
    const sources = readdirSync(import.meta.dirname).filter((name) => name.endsWith('.ts'));
    for (let round = 0; round < 60; round++) {
      const lines = readFileSync(path.join(import.meta.dirname, sources[round % sources.length]!), 'utf8').split('\n');
      for (let trick = roll(8); trick > 0; trick--) lines.splice(roll(lines.length), 0, TRICKS[roll(TRICKS.length)]!);
      const edited = [...lines];
      // Between 1 and 12 edits, each taking out up to 3 lines and putting in up to 3, so an edit
      // may also change nothing.
      for (let edit = roll(12) + 1; edit > 0; edit--) {
        edited.splice(roll(edited.length), roll(4), ...Array.from({ length: roll(4) }, () => TRICKS[roll(TRICKS.length)]!));
      }
      // Five shapes of path: plain, quoted with a letter beyond ASCII, a real backslash before
      // digits that looks like an octal escape, and a folder whose " b/" looks like the start of
      // the new side.
      const names = [`plain ${round}.ts`, `fähre "${round}" 100%.ts`, `back\\303slash${round}.ts`, `piers b/${round}.ts`, `piers b/ö${round}.ts`];
      const name = names[round % names.length]!;
      // Every ninth round has no old file and reads as added; every seventh has no new one and
      // reads as deleted. Round 0 is both and writes nothing, so 59 files at most can differ.
      if (round % 9) writeFileSync(path.join(folder, 'a', name), lines.join('\n'));
      if (round % 7) writeFileSync(path.join(folder, 'b', name), edited.join('\n'));
    }

    git('add', '.');
    // Each side becomes a tree of its own without the a/ or b/ folder, so git matches the files by
    // equal paths.
    const [before, after] = ['a/', 'b/'].map((side) => git('write-tree', `--prefix=${side}`).trim());
    // Only the shortest changes are the same ones in both outputs.
    const diff = (...options: string[]) => git('diff', '--minimal', '--no-renames', ...options, before!, after!);
    // With -z git leaves the paths unquoted and ends each with a NUL, so the expected names need
    // no decoding.
    const counted = [...diff('--numstat', '-z').matchAll(/(\d+)\t(\d+)\t([^\0]*)\0/g)].map(([, added, removed, path]) => ({
      path,
      added: Number(added),
      removed: Number(removed),
    }));
    const changes = [...readChanges(diff())];
    // Keeps the comparison below from passing on nearly empty lists.
    expect(counted.length).toBeGreaterThan(40);
    expect(changes.map(({ path, added, removed }) => ({ path, added, removed }))).toEqual(counted);

    for (const { path: name, kind, hunks, added } of changes) {
      const shown = hunks.flatMap(({ lines }) => lines);
      expect(shown.filter((line) => line.kind === 'added')).toHaveLength(added);
      if (kind === 'deleted') continue;
      const lines = readFileSync(path.join(folder, 'b', name), 'utf8').split('\n');
      // Line numbers start at 1, and removed lines have no new number to look up. The reader's
      // text comes without a closing carriage return, so it is cut here too; one in the middle, as
      // in 'a\rb', must stay.
      for (const { after, text } of shown) if (after) expect(text).toBe(lines[after - 1]!.replace(/\r$/, ''));
    }
  }));

test('files without lines have the paths that git gives them, also where a folder looks like the start of one', () =>
  inRepository((folder, git) => {
    const write = (name: string, text: string) => {
      mkdirSync(path.dirname(path.join(folder, name)), { recursive: true });
      writeFileSync(path.join(folder, name), text);
    };
    const folders = ['x b', 'ä b', 'x b/"q" b'];
    for (const place of folders) {
      for (const name of ['gone', 'run', 'moved', 'copied']) write(`${place}/${name}`, `${place} ${name}\n`.repeat(9));
      // The NUL makes git treat these as binary, so their changes come without lines.
      for (const name of ['picture', 'gone picture']) write(`${place}/${name}`, `${place}\0${name}`);
    }
    git('add', '.');
    const before = git('write-tree').trim();
    for (const [index, place] of folders.entries()) {
      for (const name of ['gone', 'gone picture']) rmSync(path.join(folder, place, name));
      chmodSync(path.join(folder, place, 'run'), 0o755);
      renameSync(path.join(folder, place, 'moved'), path.join(folder, folders[(index + 1) % 3]!, 'here b'));
      // The same text as the untouched file "copied", which git takes as a source only with
      // --find-copies-harder.
      write(`${place}/copy b/ü`, `${place} copied\n`.repeat(9));
      write(`${place}/picture`, `${place}\0new`);
      write(`${place}/empty${index}`, '');
    }
    git('add', '.');
    const diff = (...options: string[]) => git('diff', '--find-copies-harder', ...options, before, git('write-tree').trim());
    // Renames and copies carry a score and two paths. The lookbehind skips the path right after
    // the score, so the new one is taken.
    const named = [...diff('--name-status', '-z').matchAll(/([ADM]|[RC]\d+)\0(?:(?<=\d\0)[^\0]*\0)?([^\0]*)\0/g)].map(([, , name]) => name);
    // Seven changes in each of the three folders: two deleted, one new mode, one renamed, one
    // copied, one changed picture and one empty file.
    expect(named).toHaveLength(21);
    expect([...readChanges(diff())].map(({ path: name }) => name)).toEqual(named);
  }));

const HUNK = ['@@ -1 +1 @@', '-a', '+b'];

test('what each file is, and its own part of the patch', () => {
  // Without git lines the patch is one section, which is cut where a ---, a +++ and an @@ line
  // follow each other. The first file has five lines and keeps its closing line feed.
  const plain = ['--- a/x', '+++ b/x', ...HUNK, '--- "a/y z"', '+++ "b/y z"', ...HUNK];
  expect(read(...plain).map(({ path, patch }) => [path, patch])).toEqual([
    ['x', `${plain.slice(0, 5).join('\n')}\n`],
    ['y z', plain.slice(5).join('\n')],
  ]);
  const renamed = ['diff --git "a/f\\303\\244hre" b/x', 'rename from "f\\303\\244hre"', 'rename to x'];
  // Octal 377 is the byte 255, which is not valid UTF-8, so the path stays as it was written.
  const invalid = ['diff --git "a/\\377" "b/\\377"', 'new file mode 100644', '--- /dev/null', '+++ "b/\\377"', ...HUNK];
  expect(read('Some words', ...renamed, ...invalid)).toMatchObject([
    { path: 'x', previousPath: 'fähre', kind: 'renamed', hunks: [], tooLarge: false },
    { path: '\\377', kind: 'added', added: 1 },
  ]);
  expect(read('No changes')).toEqual([]);
});

test('a file with too much text keeps its counts, and the next one is shown', () => {
  const file = (name: string, lines: string[]) => [
    `diff --git a/${name} b/${name}`,
    `@@ -0,0 +1,${lines.length} @@`,
    ...lines.map((line) => `+${line}`),
  ];
  // 2000 letters in a line still fit and 2001 do not. The 4001 lines of one letter can't break
  // that limit, so there the mark comes from the reader having left lines out.
  const changes = read(
    ...file('wide', ['x'.repeat(2001)]),
    ...file('fits', ['x'.repeat(2000)]),
    ...file('long', Array<string>(4001).fill('x')),
    ...file('next', ['x']),
  );
  expect(changes.map(({ path, tooLarge, added, hunks }) => [path, tooLarge, added, hunks.length])).toEqual([
    ['wide', true, 1, 0],
    ['fits', false, 1, 1],
    ['long', true, 4001, 0],
    ['next', false, 1, 1],
  ]);
});

test('one long file is read with many pauses', () => {
  const lines = Array<string>(50_000).fill('+some words of a file that was made by a machine');
  const patch = ['diff --git a/x b/x', `@@ -0,0 +1,${lines.length} @@`, ...lines].join('\n');
  // More than 40 pauses in 50,000 lines means at least one for about every 1,220 lines on average.
  expect([...changesInPieces(patch)].filter((piece) => piece === null).length).toBeGreaterThan(40);
});
