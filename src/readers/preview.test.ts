/*
 * Checks what the phone's reader makes of small files, and tests the parsing of delimited text and
 * the indenting of JSON directly. `read` puts a stub in place of `fetch` that answers with the
 * given text and notes the request headers in `asked`, which all tests share.
 */
import { afterEach, expect, test, vi } from 'vitest';

import { parseDelimited, separatorIn } from './delimited';
import { indentJson } from './indent-json';
import { readForPhone, type ReadableFile } from './preview';

afterEach(() => vi.unstubAllGlobals());

const asked = vi.fn();

/** Reads a file that holds this text. */
function read(name: string, text: string, more: Partial<ReadableFile> = {}) {
  // The size is the true one in bytes unless `more` overrides it, which lets a test have a file
  // lie about its length.
  const file = { name, type: '', url: 'https://x.test/f', size: new TextEncoder().encode(text).length, ...more };
  vi.stubGlobal('fetch', async (_: string, options: RequestInit) => {
    asked(options.headers);
    // The whole text comes back even when a range was requested.
    return new Response(text);
  });
  return readForPhone(file, new AbortController().signal);
}

test('a file that is longer than it says is told to be cut, and ends with a whole line', async () => {
  // These are 200,000 bytes against a limit of 163,840. With a stated size of 0 no range is
  // requested, so the cut has to be noticed while reading.
  const view = await read('a.log', 'line\n'.repeat(40_000), { size: 0 });
  expect(view).toMatchObject({ view: 'prose', clipped: true });
  expect(view.view === 'prose' && view.markdown.endsWith('line\n```')).toBe(true);
  expect(asked).toHaveBeenLastCalledWith(undefined);
  await read('a.log', 'short', { size: 200_000 });
  // The end of a range is inclusive, so this asks for 163,840 bytes.
  expect(asked).toHaveBeenLastCalledWith({ Range: 'bytes=0-163839' });
});

test('a drawing shows, though it is stored as a text', async () => {
  expect(await read('a.svg', '<svg/>', { type: 'text/xml' })).toEqual({ view: 'picture', url: 'data:image/svg+xml;base64,PHN2Zy8+' });
});

test('the line that was asked for stands among its neighbours', async () => {
  const text = Array.from({ length: 300 }, (_, index) => `l${index + 1}`).join('\n');
  const view = await read('a.ts', text, { line: 10 });
  const lines = view.view === 'prose' ? view.markdown.split('\n') : [];
  expect([lines[1], lines[5], lines.at(-2)]).toEqual(['  6  l6', '› 10  l10', '  245  l245']);
  expect(await read('a.ts', text, { line: 301 })).toEqual(await read('a.ts', text));
  const long = await read('a.ts', text, { line: 301, size: 2 ** 21 });
  expect(long).toMatchObject({ markdown: 'Line 301 is outside this preview.', clipped: true });
});

// The PDF is refused because `read` passes no options, and so no `drawsPdf`.
test.each([
  ['a.csv', '\n\n', 'empty'],
  ['a.txt', '', 'empty'],
  ['a.pdf', 'x', 'unsupported'],
  ['a.psd', 'x', 'unsupported'],
  ['a.ttf', 'x', 'unsupported'],
  ['a.docx', '', 'empty'],
])('%s is refused as %s', async (name, text, code) => {
  await expect(read(name, text)).rejects.toMatchObject({ code });
});

test('a large office file is refused before anything is fetched', async () => {
  // Calls from earlier tests would otherwise still be counted.
  asked.mockClear();
  await expect(read('a.docx', '', { size: 13 * 1024 * 1024 })).rejects.toMatchObject({ code: 'too-large' });
  expect(asked).not.toHaveBeenCalled();
});

test('the line that tells what stands between cells is no row', async () => {
  expect(await read('a.csv', 'sep=;\r\na,b;c\r\n1,5;2')).toMatchObject({ markdown: expect.stringMatching(/^\| a,b \| c \|/) });
});

test('cells in quotes hold separators, breaks and quotes', () => {
  // A doubled quote gives one, the blank line gives no row, and the comma at the end gives an
  // empty cell.
  expect(parseDelimited('a,"b, ""c""\nd"\r\n\r\n1,')).toEqual([['a', 'b, "c"\nd'], ['1', '']]);
  expect(parseDelimited('1\n2\n3', ',', 2)).toEqual([['1'], ['2']]);
});

// Decimal commas, a heading above the table and a stray semicolon in one row must not mislead the
// guess; without any separator it is a comma.
test.each([
  ['Name;Preis\nÄpfel;1,50\nBirnen;2,50', ';'],
  ['Kontoauszug\n\nDatum;Betrag;Zweck\n1.2.;1,50;Miete, kalt\n2.2.;9,00;Strom', ';'],
  ['1,5;2,5\n3,5;4,5', ';'],
  ['name,tags\na,"x;y"\nb,z', ','],
  ['name,tags\na,x;y\nb,z', ','],
  ['a\tb, c\nd\te', '\t'],
  ['words', ','],
])('the cells of %j are told apart by %j', (text, separator) => expect(separatorIn(text)).toBe(separator));

test('JSON is set in, and nothing in it changes', () => {
  const value = { a: [1, { b: 'x, {y}: "z"\\' }], c: {}, d: [], e: null, f: [[]] };
  expect(indentJson(JSON.stringify(value))).toBe(JSON.stringify(value, null, 2));
  // Parsing and writing again would round the long number, shorten 1.10 to 1.1 and move the key
  // "2" to the front.
  expect(indentJson('{"b":1234567890123456789,"2":1.10}')).toBe('{\n  "b": 1234567890123456789,\n  "2": 1.10\n}');
  expect(indentJson('{not json')).toBe('{not json');
  const deep = '['.repeat(50_000) + ']'.repeat(50_000);
  // Comparing first keeps 100,000 brackets out of the message of a failure.
  expect(indentJson(deep) === deep).toBe(true);
});
