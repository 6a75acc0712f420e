import * as fc from 'fast-check';
import { expect, it, test } from 'vitest';

import type { FileFormat } from '@/foundation/file-kinds/table';
import { lexBlocks } from '@/prose/lexer';
import { seen } from '@/prose/lexer/testing';

import type { PageContent, PixelContent, SheetsContent } from './contents';
import { fixture, zipped } from './fixture';
import { readFile } from './formats';

const bytesOf = (text: string) => Buffer.from(text, 'latin1');
const read = async (format: FileFormat, file: Uint8Array | string) =>
  (await readFile(format, typeof file === 'string' ? bytesOf(file) : file)) as PageContent;
const markdownOf = async (format: FileFormat, file: Uint8Array | string) => (await read(format, file)).markdown;

/** What a person reads, without the shape of lists and tables. */
const wordsOf = (markdown: string) => seen(lexBlocks(markdown), false).replace(/^(?:[•–]|\d\.) |[\s|]+/gm, '');

test.each<[string, FileFormat]>([
  ['harbour.rtf', 'rtf'],
  ['harbour-office.rtf', 'rtf'],
  ['harbour.epub', 'book'],
  ['harbour.ipynb', 'notebook'],
])('%s reads like the same text as a Word document', async (name, format) => {
  const [markdown, expected] = await Promise.all([markdownOf(format, fixture(name)), markdownOf('docx', fixture('harbour.docx'))]);
  expect(wordsOf(markdown)).toContain(wordsOf(expected));
});

// Whatever a file says

const piece = fc.oneof(
  fc.constantFrom(...'*_~`[]()<>&$\\|#+-=.!:;"\' 0123'.split('')),
  fc.constantFrom('word', 'Übung', '注意：', '1. ', '- ', '> ', '---', '&lt;', '😀', 'https://example.com/a_b?x=1&y=2', 'www.example.com'),
);
const run = fc.record({
  text: fc.array(piece, { maxLength: 6 }).map((pieces) => pieces.join('')),
  bold: fc.boolean(),
  italic: fc.boolean(),
  breaks: fc.boolean(),
});
type Run = typeof run extends fc.Arbitrary<infer R> ? R : never;

const units = (text: string) => [...Array(text.length).keys()].map((at) => text.charCodeAt(at));
const asRtf = ({ text, bold, italic, breaks }: Run) =>
  `{${bold ? '\\b' : ''}${italic ? '\\i' : ''}\\uc0${units(text).map((unit) => `\\u${unit}`).join('')}${breaks ? '\\line' : ''}}`;
const asMarkup = ({ text, bold, italic, breaks }: Run) => {
  const words = text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
  const slanted = italic ? `<i>${words}</i>` : words;
  return (bold ? `<b>${slanted}</b>` : slanted) + (breaks ? '<br/>' : '');
};

it('shows the same characters as the file, however they are set', async () => {
  const bare = (markdown: string) => seen(lexBlocks(markdown), false).replace(/[\s\u00a0]+/g, '');
  await fc.assert(
    fc.asyncProperty(fc.array(run, { minLength: 1, maxLength: 5 }), async (runs) => {
      const expected = `x${runs.map(({ text }) => text).join('')}`.replace(/\s+/g, '');
      expect(bare(await markdownOf('rtf', `{\\rtf1 x\\line ${runs.map(asRtf).join('')}}`))).toBe(expected);
      expect(bare(await markdownOf('book', book([chapter(`<p>x<br/>${runs.map(asMarkup).join('')}</p>`)])))).toBe(expected);
    }),
    { numRuns: 300 },
  );
});

// Mails

const mail = (type: string, body: string, more = '') => `Subject: s\nContent-Type: ${type}\n${more}\n${body}`;
const mixed = (...parts: string[]) =>
  mail('multipart/mixed; boundary=b', `old\n${parts.map((part) => `--b\n${part}\n`).join('')}--b--\nafter`);
const under = (text: string) => `# s\n\n---${text && `\n\n${text}`}`;
const attached = (...lines: string[]) => under(`---\n\n**Attachments**\n\n${lines.join('\n')}`);

it('shows a mail with its headers, its plain text and what is attached', async () => {
  expect(await markdownOf('mail', fixture('boats.eml'))).toBe(`# Die Übung am Hafen: bitte lesen, denn es ändert sich alles – 请看

**From** José Díaz \\<jose@example.com\\>${'  '}
**To** ana@example.com${'  '}
**Date** Thu, 02 Jan 2025 09:00:00 +0000

---

Schöne Grüße vom Hafen.

Die Boote:${'  '}
  \\- Ada${'  '}
  \\- Bob

---

**Attachments**

- Plan für 2025.bin (2 KB)`);
});

test.each<[string, string, string]>([
  ['no subject, and raw bytes of either kind', 'From: Jos\xc3\xa9, Jos\xe9\r\n\r\n', '# No subject\n\n**From** José, José\n\n---'],
  ['encoded words side by side', 'Subject: =?utf-8?Q?a_?=\n =?iso-8859-1?q?=E9?= =?UTF-8?B?4oKs?= b', '# a é€ b\n\n---'],
  ['an empty text beside the real one', mixed('\n  ', 'Content-Type: text/html\n\n<p>a'), under('a')],
  ['a part without headers', mixed('\na\n\nb'), under('a\n\nb')],
  [
    'a boundary that begins with the outer one',
    mixed('Content-Type: multipart/alternative; boundary="b2"\n\n--b2\n\na --b c\n--bc\n--b2--'),
    under('a --b c  \n\\--bc'),
  ],
  ['an enclosed message', mixed('Content-Type: message/rfc822\n\nSubject: t\n\na'), under('a')],
  [
    'attachments by their names',
    mixed(
      'Content-Disposition: attachment\n\na',
      "Content-Disposition: inline; filename*=UTF-8''%E2%82%AC.txt\n\na",
      'Content-Type: image/png; name="1. a_b"\nContent-Transfer-Encoding: base64\n\nQUJ\nDRA==',
    ),
    attached('- Attachment (2 B)', '- €.txt (2 B)', '- 1\\. a\\_b (4 B)'),
  ],
  [
    'web pages',
    mail(
      'text/html',
      `<head><title>x</title></head><style>p{}</style><!-- <p>no</p> -->
        Hello<div>1 < 2 &amp; 3</div>
            <table><tr><td>Price</td><td>Total</td></tr></table><pre>a\n  b</pre><script>x`,
    ),
    under('Hello\n\n1 \\< 2 \\& 3\n\nPrice Total\n\na  \n  b\n\nx'),
  ],
])('mails: %s', async (_, text, expected) => {
  expect(await markdownOf('mail', text)).toBe(expected);
});

it('shows the start of a very long mail, and says that it is one', async () => {
  const { markdown, clipped } = await read('mail', mail('text/plain', `${'a'.repeat(79)}\n`.repeat(10_000)));
  expect([markdown.length > 500_000, clipped]).toEqual([true, true]);
});

// Rich text

test.each([
  ['looks', String.raw`a {\b b} \b\i c\plain  d\b0 e`, 'a **b** ***c*** de'],
  ['Unicode and what stands in for it', String.raw`\u8364?\u-10179?\u-8704?\uc2\u8364?'{\uc0\u8364}\u8364??.`, '€😀€€€.'],
  ['signs of code page 1252', String.raw`\'93a\'94\emdash\~b\{\}\\`, '“a”—\u00a0b{}\\\\'],
  ['the code page that a document names', String.raw`\ansicpg1251\'cf\'f0\'e8\'e2\'e5\'f2, \u1084\'ec\'e8\'f0`, 'Привет, мир'],
  [
    'fonts with letters of their own',
    String.raw`\ansicpg1252\deff1{\fonttbl{\f0\fcharset0 A;}{\f1\fcharset238 B;}{\f2\fcharset128 C;}}\'f8{\f0\'f8}{\f2\'82${'\n'}\'a0\'83A}\'f8`,
    'řøあアř',
  ],
  ['a long run of letters of two bytes', `\\ansicpg932\\'b1${"\\'82\\'a0".repeat(5000)}`, `ｱ${'あ'.repeat(5000)}`],
  ['lines', 'a\nb\\line # c\\line\\b d\\line\\line e\\b0\\\nf', 'ab  \n\\# c  \n**d**  \n  \n**e**\n\nf'],
  ['what is no text', String.raw`{\fonttbl x}{\*\y x}{\footnote x}a{\pict\bin3 }}}b}c`, 'ac'],
  ['cells and rows', String.raw`\trowd 10\cell\b 20\b0\cell\row\trowd 30\cell\row\pard a`, '10 **20**\n\n30\n\na'],
])('rich text: %s', async (_, text, expected) => {
  expect(await markdownOf('rtf', `\n{\\rtf1 ${text}}`)).toBe(expected);
});

// Notebooks

const notebook = (cells: unknown[], more = {}) => JSON.stringify({ cells, ...more });
const code = (...outputs: unknown[]) => ({ cell_type: 'code', source: [], outputs });
const PNG = Buffer.from('png').toString('base64');

test.each<[string, string, string]>([
  [
    'older ones, with worksheets',
    JSON.stringify({
      worksheets: [{ cells: [{ cell_type: 'heading', level: 9, source: 'a_b' }] }, { cells: [{ cell_type: 'code', input: ['1\n', '2'] }] }],
    }),
    '###### a\\_b\n\n```python\n1\n2\n```',
  ],
  ['another language', notebook([{ cell_type: 'code', source: 'a' }, { source: 'b' }], { metadata: { kernelspec: { language: 'C ++' } } }), '```C++\na\n```\n\n```text\nb\n```'],
  ['colours of a terminal', notebook([code({ output_type: 'stream', text: ['\u001b[1;31ma\u001b[0m\u001b]8;;https://x.y\u001b\\\r', 'b'] })]), '```text\na\nb\n```'],
  ['errors', notebook([code({ output_type: 'error', ename: 'E', evalue: 'v' })]), '```text\nE: v\n```'],
  ['the best form of an output', notebook([code({ data: { 'image/png': PNG, 'text/plain': 'x' } }, { data: { 'text/html': 'x', 'text/plain': 'y' } })]), '![Output](korvu-picture:0)\n\n```text\ny\n```'],
  [
    'pictures from here, from elsewhere and from nowhere',
    notebook([{ cell_type: 'markdown', source: '![a](attachment:b.png) ![c](https://t.co/x) ![](attachment:constructor)!', attachments: { 'b.png': { 'image/png': PNG } } }]),
    '![a](korvu-picture:0) [c](https://t.co/x) !',
  ],
])('notebooks: %s', async (_, text, expected) => {
  expect(await markdownOf('notebook', text)).toBe(expected);
});

// Books

const chapter = (body: string) => `<html><head><title>x</title></head><body>${body}</body></html>`;
const book = (chapters: string[], more: Record<string, string | Uint8Array> = {}) =>
  zipped({
    'META-INF/container.xml': '<container><rootfiles><rootfile full-path="a/b.opf"/></rootfiles></container>',
    'a/b.opf': `<o:package><o:manifest>${chapters.map((_, id) => `<o:item id="${id}" href="c%20${id}.xhtml" media-type="application/xhtml+xml"/>`).join('')}</o:manifest>
      <o:spine><o:itemref idref="none"/>${chapters.map((_, id) => `<o:itemref idref="${id}"/>`).join('')}</o:spine></o:package>`,
    ...Object.fromEntries(chapters.map((body, id) => [`a/c ${id}.xhtml`, body])),
    ...more,
  });

test.each<[string, string, string]>([
  ['loose words between blocks', '<div>a <b>b</b><p> c </p>d<nav>x</nav></div>', 'a **b**\n\nc\n\nd'],
  ['headings', '<h2>a <b>b</b> <code>2**3</code> #</h2>', '## a b `2**3` \\#'],
  ['lists in lists', '<ul><li><p>a</p><p>b</p><ol><li>c</li></ol></li><ul><li>1. d</li></ul></ul>', '- a  b\n    1. c\n    - 1\\. d'],
  ['quotes', '<blockquote><p>a</p><p>b</p></blockquote>', '> a\n> \n> b'],
  ['code', '<pre>a\n  *b*</pre><p><kbd>a`*b*`</kbd>c</p>', "```\na\n  *b*\n```\n\n`a'*b*'`c"],
  ['tables', '<table><thead><tr><th>a|b</th></tr></thead><tr><td>c<br/>d</td></tr></table>', '| a\\|b |\n| --- |\n| c d |'],
  [
    'merged cells',
    '<table><tr><th rowspan="2">a</th><th colspan="2">b</th></tr><tr><td>c</td><td>d</td></tr><tr><td>e</td></tr></table>',
    '| a | b |  |\n| --- | --- | --- |\n|  | c | d |\n| e |  |  |',
  ],
  ['links', '<p><a href="https://a.com/b_c">a <i>b</i></a> <b><a href="#x">c</a></b></p>', '[a *b*](<https://a.com/b_c>) **c**'],
  ['pictures', '<p><img src="../p%20q.png#x" alt="a"/><img src="https://t.co/x.png"/><svg><image xlink:href="/p q.png"/></svg></p>', '![a](korvu-picture:0)![](korvu-picture:1)'],
  ['lines', '<p>a<br/>- b<br/><br/><b>c<br/><br/>d</b></p>', 'a  \n\\- b  \n  \n**c**  \n  \n**d**'],
])('books: %s', async (_, body, expected) => {
  expect(await markdownOf('book', book([chapter(body)], { 'p q.png': 'x' }))).toBe(expected);
});

it('puts a rule between chapters, and reads even those that are no proper markup', async () => {
  const deep = `${'<div>'.repeat(300)}<p>b</p><p>c`;
  expect(await markdownOf('book', book([chapter('a'), chapter(''), chapter(deep)]))).toBe('a\n\n---\n\nb\n\nc');
});

// Rows

const rowsOf = async (format: FileFormat, text: string) =>
  ((await readFile(format, bytesOf(text))) as SheetsContent).sheets.map(({ name, rows, more }) => [name, ...rows.map((row) => row.join('|')), ...(more ? ['more'] : [])]);
const calendar = (...lines: string[]) => ['BEGIN:VCALENDAR', ...lines, 'END:VCALENDAR'].join('\r\n');
const card = (...lines: string[]) => ['BEGIN:VCARD', ...lines, 'END:VCARD', ''].join('\r\n');

test.each<[string, FileFormat, string, string[][]]>([
  [
    'events and tasks',
    'calendar',
    calendar(
      'BEGIN:VEVENT', 'SUMMARY:Dri', '\tnks\\, ', ' then more', 'DTSTART;TZID="Europe/Lisbon":20250104T100059', 'DTEND:20250104T160000Z',
      'ORGANIZER;CN="Reis; Ana":mailto:a@b.c', 'BEGIN:VALARM', 'DESCRIPTION:x', 'END:VALARM', 'END:VEVENT',
      'BEGIN:VEVENT', 'DTSTART;VALUE=DATE:20250105', 'DTEND:soon', 'ORGANIZER:MAILTO:a@b.c', 'END:VEVENT',
      'BEGIN:VTODO', 'SUMMARY:Pay', 'STATUS:NEEDS-ACTION', 'END:VTODO', 'BEGIN:VTODO', 'SUMMARY:never ends',
    ),
    [
      ['Events', 'Event|Starts|Ends|Organizer', 'Drinks, then more|2025-01-04 10:00 (Europe/Lisbon)|2025-01-04 16:00 UTC|Reis; Ana', '|2025-01-05|soon|a@b.c'],
      ['Tasks', 'Task|Status', 'Pay|needs action'],
    ],
  ],
  [
    'cards',
    'contacts',
    card('N:Diaz;Ana', 'item1.EMAIL;TYPE=work:a@b.c', 'EMAIL:d@e.f', 'ADR:;;1 Road;Town;;;') +
      card('FN;CHARSET=windows-1252;ENCODING=QUOTED-PRINTABLE:Jos=E9 =', 'D=EDaz', 'TEL;HOME;VOICE:1'),
    [['Contacts', 'Name|Phone|Email|Address', 'Ana Diaz||a@b.c, d@e.f|1 Road, Town', 'José Díaz|1||']],
  ],
  ['cards in Latin-1', 'contacts', card('FN:Jos\xe9'), [['Contacts', 'Name', 'José']]],
  ['events in Latin-1', 'calendar', calendar('BEGIN:VEVENT', 'SUMMARY:Caf\xe9', 'END:VEVENT'), [['Events', 'Event', 'Café']]],
  [
    'subtitles',
    'subtitles',
    '\xef\xbb\xbfWEBVTT\r\n\r\n1\r\n00:01:02,500 --> 00:01:04,05 line:0\r\n<i>a</i>\r\n{\\an8}b < c <b>&amp;</b>\r\n\r\n\r\n01:02:03.456 --> 1:02:04.000\r\nd\r\n\r\n00:05.000 --> 00:06.000\r\n<b></b>',
    [['Subtitles', 'Start|End|Text', '1:02.5|1:04.0|a b < c &', '1:02:03.4|1:02:04.0|d']],
  ],
])('reads %s', async (_, format, text, expected) => {
  expect(await rowsOf(format, text)).toEqual(expected);
});

test.each<[FileFormat, string]>([
  ['calendar', calendar(...Array<string>(501).fill('BEGIN:VEVENT\nSUMMARY:a\nEND:VEVENT'))],
  ['contacts', card('FN:a').repeat(501)],
  ['subtitles', '00:01.0 --> 00:02.0\na\n\n'.repeat(501)],
])('shows 500 rows of a %s file, and says that there are more', async (format, text) => {
  const [sheet] = await rowsOf(format, text);
  expect([sheet?.length, sheet?.at(-1)]).toEqual([503, 'more']);
});

// Photoshop files

it('gives the pixels of a picture', async () => {
  const pixels = async (name: string) => {
    const { width, height, rgba } = (await readFile('psd', fixture(name))) as PixelContent;
    return [width, height, [...rgba.subarray(0, 4)], [...rgba.subarray(5 * 4, 6 * 4)], [...rgba.subarray(-4)]];
  };
  expect(await pixels('gradient.psd')).toEqual([5, 4, [255, 0, 0, 128], [170, 0, 85, 128], [0, 0, 255, 128]]);
  expect(await pixels('gradient-cmyk.psd')).toEqual([5, 4, [255, 0, 0, 255], [170, 0, 85, 255], [0, 0, 255, 255]]);
});

const psd = (change: (bytes: Uint8Array) => unknown) => {
  const bytes = fixture('gradient-cmyk.psd');
  change(bytes);
  return bytes;
};

// Refusals

test.each<[string, FileFormat, Uint8Array | string, string, string]>([
  ['another kind', 'mail', fixture('harbour.docx'), 'damaged', 'Not an email.'],
  ['another kind', 'rtf', 'a', 'damaged', 'Not a Rich Text document.'],
  ['no words', 'rtf', '{\\rtf1 }', 'empty', 'empty'],
  ['one endless paragraph', 'rtf', `{\\rtf1 ${'a'.repeat(600_001)}}`, 'too-large', 'too-large'],
  ['millions of groups', 'rtf', `{\\rtf1 ${'{'.repeat(3e6)}`, 'empty', 'empty'],
  ['another kind', 'calendar', 'a', 'damaged', 'Not a calendar.'],
  ['no events', 'calendar', calendar(), 'empty', 'empty'],
  ['another kind', 'contacts', 'a', 'damaged', 'Not a contact card.'],
  ['a cut card', 'contacts', 'BEGIN:VCARD\nFN:a', 'empty', 'empty'],
  ['no cues', 'subtitles', 'WEBVTT\n\n1', 'empty', 'No subtitles in it.'],
  ['a cut file', 'notebook', '{"cells":[', 'damaged', 'Not a notebook.'],
  ['a list', 'notebook', '[]', 'damaged', 'Not a notebook.'],
  ['no cells', 'notebook', '{}', 'empty', 'empty'],
  ['another kind', 'book', fixture('harbour.docx'), 'damaged', 'Not an EPUB book.'],
  ['a cut file', 'book', fixture('harbour.epub').subarray(0, 4000), 'damaged', 'Not a ZIP archive.'],
  ['no start', 'book', book([], { 'META-INF/container.xml': '<c/>' }), 'damaged', "The book doesn't say where it starts."],
  ['no contents', 'book', book([], { 'a/b.opf': '' }), 'damaged', "The book's contents are missing."],
  ['no words', 'book', book([chapter('<p> </p>')]), 'empty', 'empty'],
  ['a lent book', 'book', book([chapter('cipher')], { 'META-INF/license.lcpl': '{}' }), 'encrypted', 'The book is copy-protected.'],
  ['a bomb', 'book', book([chapter(' '.repeat(3e7))]), 'too-large', 'too-large'],
  ['a table of a billion cells', 'book', book([chapter(`<table><tr>${'<td/>'.repeat(3e4)}</tr>${'<tr><td/></tr>'.repeat(3e4)}</table>`)]), 'too-large', 'A table has too many cells.'],
  ['another kind', 'psd', fixture('harbour.docx'), 'damaged', 'Not a Photoshop file.'],
  ['a large document', 'psd', psd((bytes) => (bytes[5] = 2)), 'unsupported', "A Photoshop file of this kind can't be shown."],
  ['a Lab picture', 'psd', psd((bytes) => (bytes[25] = 9)), 'unsupported', "Its color mode can't be shown."],
  ['a huge picture', 'psd', psd((bytes) => (bytes[14] = 1)), 'too-large', 'too-large'],
  ['too few channels', 'psd', psd((bytes) => (bytes[13] = 3)), 'damaged', 'Some of its colors are missing.'],
  ['a cut file', 'psd', fixture('gradient-cmyk.psd').subarray(0, -6), 'damaged', 'The file is cut short.'],
])('%s as %s is refused', async (_, format, file, code, message) => {
  await expect(read(format, file)).rejects.toMatchObject({ code, message });
});
