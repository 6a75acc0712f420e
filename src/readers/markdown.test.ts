import * as fc from 'fast-check';
import { expect, it, test } from 'vitest';

import { LIMITS } from '@/foundation/file-kinds/limits';
import { lexBlocks } from '@/prose/lexer';
import { seen } from '@/prose/lexer/testing';

import { archiveMarkdown, fenced, list, rowsMarkdown, sheetsMarkdown, table } from './block-markdown';
import { emphasized, escapeLine, escapeText, joinRuns, link, paragraphs } from './inline-markdown';
import { Page, placePictures } from './page';
import { withoutRemotePictures } from './remote-pictures';

const shown = (markdown: string) => seen(lexBlocks(markdown));
const words = (markdown: string) => seen(lexBlocks(markdown), false);
/** Blanks may differ, as a line can't begin with one. */
const unspaced = (text: string) => text.replace(/[\s\u00a0]+/g, '');

const piece = fc.oneof(
  fc.constantFrom(..."*_~`[]()<>&$\\|#+-=.!:;\"'/ \t0123456789".split('')),
  fc.constantFrom('    ', 'word', 'Übung', '注意：', '请看', '핵심', 'שלום', 'a', '1. ', '- ', '> ', '```', '~~~', '---', '<b>', '<!--', '&lt;'),
  fc.constantFrom('https://example.com/a_b?x=1&y=2', 'www.example.com/a_b', 'me_too@example.com', '[x]: ', '**', '__init__.py', '$$', '3~5', '2*3*4'),
);
const line = fc.array(piece, { maxLength: 9 }).map((pieces) => pieces.join(''));

it('writes any text so that the app shows the same characters', () => {
  fc.assert(
    fc.property(fc.array(line, { minLength: 1, maxLength: 4 }), (lines) => {
      const text = lines.join('\n');
      expect(unspaced(words(paragraphs(text)))).toBe(unspaced(text));
    }),
    { numRuns: 1000 },
  );
});

it('writes any cells, list items and names so, too', () => {
  fc.assert(
    fc.property(line, line, (one, two) => {
      expect(unspaced(words(rowsMarkdown([[one, two], [two, one]])))).toBe(unspaced([one, '|', two, two, '|', one].join('')));
      const items = [one, two].map((text) => ({ depth: 1, numbered: false, text: escapeLine(`x${text}`) }));
      expect(unspaced(words(list(items)))).toBe(unspaced(`x${one}x${two}`));
      expect(unspaced(words(link(escapeText(`x${one}`), 'https://example.com')))).toBe(unspaced(`x${one}`));
    }),
    { numRuns: 400 },
  );
});

it('shows runs of any look with the same characters, and never a mark of its own', () => {
  const run = fc.tuple(line, fc.subarray(['~~', '*', '**'] as const));
  fc.assert(
    fc.property(fc.array(run, { minLength: 1, maxLength: 4 }), (runs) => {
      const text = runs.map(([words]) => words).join('');
      const written = runs.map(([words, markers]) => markers.reduce(emphasized, escapeText(words))).join('');
      expect(unspaced(words(`x ${joinRuns(written)}`))).toBe(unspaced(`x${text}`));
    }),
    { numRuns: 700 },
  );
});

test.each([
  ['https://example.com/a_b?x=1&y=2.', 'L(https://example.com/a_b?x=1&y=2).'],
  ['(see www.example.com/a_b)', '(see L(www.example.com/a_b))'],
])('links the address in %j', (text, expected) => expect(shown(escapeText(text))).toBe(expected));

test.each([
  [[['Note:', '**'], ['text', '']], 'B(Note:)text'],
  [[['注意：', '**'], ['请看', '']], 'B(注意：)请看'],
  [[['un', ''], ['frigging', '*'], ['believable', '']], 'unI(frigging)believable'],
  [[['and', ''], ['/', '**'], ['or', '']], 'andB(/)or'],
  [[['*', '**'], ['/', ''], ['*', '*']], 'B(*)/I(*)'],
  [[['one', '**'], [' ', ''], ['two', '**'], ['three', '*']], 'B(one two)I(three)'],
] as const)('sets the runs of %j as they were', (runs, expected) => {
  const written = runs.map(([text, marker]) => (marker ? emphasized(escapeText(text), marker) : escapeText(text)));
  expect(shown(joinRuns(written.join('')))).toBe(expected);
});

it('keeps emphasis off blanks, and links to what browsers open', () => {
  expect([emphasized('  x ', '**'), emphasized('  ', '**')]).toEqual(['  **x** ', '  ']);
  expect([link(' ', 'https://a.com'), link('a', 'ftp://a.com'), link('a', ' https://a.com/b c ')]).toEqual(['', 'a', '[a](<https://a.com/b%20c>)']);
  expect(shown(link(escapeText('on https://a.com/x_y'), 'https://b.com'))).toBe('L(on https://a.com/x_y)');
});

it('begins lists at their edge, and goes one step deeper at most', () => {
  const lines = [3, 5, 0, 2].map((depth, index) => ({ depth, numbered: index % 2 === 1, text: `i${index}` }));
  expect(list(lines)).toBe('- i0\n    1. i1\n- i2\n    1. i3');
  expect(lexBlocks(`Words\n\n${list(lines)}`).map(({ type }) => type)).toEqual(['paragraph', 'space', 'list']);
});

it('writes indented lines as words, and code in a fence that holds', () => {
  expect(lexBlocks(paragraphs('    a\n\tb')).map(({ type }) => type)).toEqual(['paragraph']);
  expect(fenced('a\n````\n\n', 'md')).toBe('`````md\na\n````\n`````');
  expect(fenced('a')).toBe('```\na\n```');
});

it('writes tables, sheets and archives', () => {
  expect(table([['a', 'b'], ['c', 'd', 'e']])).toBe('| a | b |  |\n| --- | --- | --- |\n| c | d | e |');
  expect(table([])).toBe('');
  const sheet = { name: 'One_1', rows: [['h'], ['1'], ['2']], more: false };
  expect(sheetsMarkdown([sheet], 2)).toEqual({ markdown: '| h |\n| --- |\n| 1 |\n| 2 |', clipped: false });
  expect(sheetsMarkdown([sheet, { ...sheet, rows: [] }], 1)).toEqual({
    markdown: '## One\\_1\n\n| h |\n| --- |\n| 1 |\n\n## One\\_1\n\n*Empty*',
    clipped: true,
  });
  const members = [{ path: 'a/', size: 0, directory: true }, { path: 'a/b|c', size: 1024, directory: false }];
  expect(archiveMarkdown(members)).toBe('| File | Size |\n| --- | --- |\n| a/b\\|c | 1 KB |');
  expect(archiveMarkdown(members.slice(0, 1))).toBe('');
  // A line's end of any kind would end the table.
  expect(rowsMarkdown([['a\rb\r\nc']])).toBe('| a b c |\n| --- |');
});

it('fills a page up to its caps, and takes no block after the first that did not fit', () => {
  const page = new Page();
  page.add('x'.repeat(LIMITS.pageText - 10));
  page.add('y'.repeat(11));
  page.add('z');
  expect([page.blocks.length, page.clipped]).toEqual([1, true]);

  const album = new Page();
  const bytes = new Uint8Array([1]);
  expect([album.picture(bytes, 'a.tiff'), album.picture(new Uint8Array(), 'a.png')]).toEqual(['', '']);
  expect(album.picture(new Uint8Array(LIMITS.pictureBytes + 1), 'a.png')).toBe('');
  const places = Array.from({ length: 41 }, () => album.picture(bytes, 'a.JPG', 'a [b] c'));
  expect([places[0], places[40], album.pictures.length]).toEqual(['![a \\[b\\] c](korvu-picture:0)', '', 40]);
  expect(placePictures(`${places[0]} ${places[1]}`, (index) => (index ? undefined : 'data:x'))).toBe('![a \\[b\\] c](data:x) ');
});

test.each([
  ['![a](https://t.co/x)', '[a](https://t.co/x)'],
  ['![ ](https://t.co/x) ![b][r]\n\n[r]: https://t.co/y', '[Picture](https://t.co/x) [b][r]\n\n[r]: https://t.co/y'],
  ['> one ![two\n> lines](https://t.co/x)', '> one [two lines](https://t.co/x)'],
  ['`` ` ![a](https://t.co/x) `` ![a](https://t.co/x)', '`` ` ![a](https://t.co/x) `` [a](https://t.co/x)'],
  ['```\n![a](https://t.co/x)\n``` `\n```\n![a](https://t.co/x)', '```\n![a](https://t.co/x)\n``` `\n```\n[a](https://t.co/x)'],
  ['[![a](https://t.co/x)](https://b.com)', '[a](https://b.com)'],
  ['| ![a](https://t.co/x) |\n|---|\n| ![b](https://t.co/y) |', '| [a](https://t.co/x) |\n|---|\n| [b](https://t.co/y) |'],
  ['![a](korvu-picture:0)', '![a](korvu-picture:0)'],
])('in %j no picture from elsewhere loads', (markdown, expected) => {
  expect(withoutRemotePictures(markdown)).toBe(expected);
});

it('lets no picture from elsewhere through, however it is written', () => {
  const parts = fc.constantFrom('![', 'a', ']', '(https://t.co/x)', '[r]', '\n', '`', '``', '```', '> ', '- ', '    ', '|', '\\', '<b>', '*', '!', '[', '\n\n[r]: https://t.co/y\n');
  fc.assert(
    fc.property(fc.array(parts, { maxLength: 14 }), (pieces) => {
      const tokens = JSON.stringify(lexBlocks(withoutRemotePictures(pieces.join(''))));
      expect(tokens).not.toContain('"type":"image"');
    }),
    { numRuns: 2000 },
  );
});
