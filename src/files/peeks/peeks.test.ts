/*
 * Checks the parts of peeks that are plain functions: reading Markdown, cutting text to its first
 * lines, choosing a style, remembering peeks and colouring lines. Nothing here fetches or renders.
 */
import { expect, test } from 'vitest';

import { growthOf } from '../../../tests/growth';

import { documentPeek } from './document-peek';
import { lineLanguage } from './line-language';
import { createPeekCache, languageOfName, linesOf, peekStyleOf, wholeLinesOf } from './peek';

test('a document opens with its plain blocks', () => {
  // Joined with `\r\n`, so every line also shows that the carriage return goes. "#Tag" has no
  // space after its sign and "2025." has more than three digits, so both stay text; the picture
  // leaves no words and gives no block.
  const text = [
    '# Open **workshop** ##',
    '#Tag stays',
    '---',
    '- [x] Bring `glue`',
    '12) Repair [it](https://example.com/a)',
    '2025. was a year',
    '> _Stay_ a while',
    '| Table | 2*3*4 | |',
    '| --- | :--: |',
    '![A lamp](https://example.com/lamp.png)',
    '```js',
    '\tconst snake_case = 1;  ',
    '',
    '```',
  ].join('\r\n');
  // A limit of 20 leaves room, so these eight blocks are all there is, not just where the default
  // of 8 would stop.
  expect(documentPeek(text, 20)).toEqual([
    { kind: 'heading', text: 'Open workshop' },
    { kind: 'text', text: '#Tag stays' },
    { kind: 'item', marker: '•', text: 'Bring glue' },
    { kind: 'item', marker: '12.', text: 'Repair it' },
    { kind: 'text', text: '2025. was a year' },
    { kind: 'quote', text: 'Stay a while' },
    { kind: 'text', text: 'Table · 2*3*4' },
    { kind: 'code', text: '  const snake_case = 1;' },
  ]);
  expect(documentPeek('a\n'.repeat(20))).toHaveLength(8);
});

// `2*3*4` keeps its stars because a digit stands before each, while `__init__` is wrapped as a
// whole and reads as bold.
test.each([
  ['**5** and **6**', '5 and 6'],
  ['keep snake_case_names and 2*3*4', 'keep snake_case_names and 2*3*4'],
  ['__init__ _a_ ~~b~~<br/>c', 'init a b c'],
])('%s reads as %s', (line, text) => expect(documentPeek(line)[0]?.text).toBe(text));

// Repeated openings that never complete a pattern are where a regular expression can backtrack for
// very long.
test.each([
  ['-', 2000],
  ['| -- ', 450],
  ['![a](', 20_000],
])('a long line of %j, which is nearly something else, is read at once', (mark, size) => {
  expect(growthOf((times) => documentPeek(`${mark.repeat(times)}x`), size)).toBeLessThan(1.5);
});

test('a file’s first lines, without the one that was cut', () => {
  expect(wholeLinesOf('a\nb\nhal', true)).toBe('a\nb');
  // The only line break is at position 0, and cutting there would leave nothing, so the text stays
  // whole.
  expect(wholeLinesOf('\nall', true)).toBe('\nall');
  expect(linesOf(`\n${'x'.repeat(200)}\r\n\ty`, 'js')).toEqual({
    kind: 'lines',
    lines: ['', 'x'.repeat(120), '  y'],
    language: 'js',
  });
  // The 14 lines that are kept are all empty; "late" is the fifteenth.
  expect(linesOf(`${'\n'.repeat(14)}late`)).toBeNull();
  // "extension" has nine letters, one more than an ending may have.
  expect([languageOfName('A.TSX'), languageOfName('a.tar.gz'), languageOfName('a.extension')]).toEqual(['tsx', 'gz', undefined]);
});

test('only texts have a peek', () => {
  const item = { kind: 'file', id: '1', updatedAt: 1, url: 'https://x.test', type: '' } as const;
  expect(['a.md', 'a.ts', 'a.csv', 'a.pdf'].map((name) => peekStyleOf({ ...item, name }))).toEqual(['prose', 'lines', 'lines', null]);
  expect(peekStyleOf({ ...item, name: 'a.md', url: null })).toBeNull();
});

test('the cache forgets what was written first, and knows one version', () => {
  const cache = createPeekCache(2);
  cache.set('a', 1, null);
  cache.set('b', 1, null);
  // The entry is still held here, only under version 1. The third write then pushes it out.
  expect(cache.get('a', 2)).toBeUndefined();
  cache.set('c', 1, null);
  expect([cache.get('a', 1), cache.size]).toEqual([undefined, 2]);
});

test.each([
  ['<div class="a">', 'html'],
  ['</div>', 'html'],
  ['.card:hover {', 'css'],
  ['  --gap: 4px;', 'css'],
  ['@media (min-width: 4px) {', 'javascript'],
  ['const a = {', 'javascript'],
  ['}', 'javascript'],
])('%s in a page is %s', (line, language) => {
  expect(lineLanguage(line, 'html')).toBe(language);
  expect(lineLanguage(line, 'sql')).toBe('sql');
});
