/*
 * Builds small sample files as entries of a name and its content: plain texts, office documents,
 * archives and a little web page. Many of them draw on one shared workshop text, so its title,
 * words and rows come back in several formats. The short texts are put together once, when the
 * module loads. readableFiles packs its documents and archives, and reads a parquet file from this
 * folder, anew on each call. typeOf stands apart from them and finds a media type by a file's
 * name.
 */
import fs from 'node:fs';
import path from 'node:path';
import zlib from 'node:zlib';

import { tarOf, zipOf, type Entry } from './archives';
import { docxOf, epubOf, openDocumentOf, pptxOf, xlsxOf, type Text } from './office';

const TYPES: Record<string, string> = {
  css: 'text/css',
  csv: 'text/csv',
  html: 'text/html',
  js: 'text/javascript',
  json: 'application/json',
  md: 'text/markdown',
  pdf: 'application/pdf',
  svg: 'image/svg+xml',
  webm: 'video/webm',
};

/**
 * extname gives the last extension with its dot, and slice(1) drops the dot: notes.md leads to md
 * and so to text/markdown. From notes.md.gz only gz is left, which has no entry, so the caller
 * gets the fallback. The same happens without an extension or with one in capitals, because the
 * keys are matched exactly.
 */
export const typeOf = (name: string, otherwise = 'application/octet-stream') => TYPES[path.extname(name).slice(1)] ?? otherwise;

/**
 * These strings go into XML, RTF, Markdown and CSV without escaping, so keep them free of
 * ampersands, angle brackets, braces, backslashes and commas in the rows. The first row holds the
 * headings.
 */
const WORKSHOP: Text = {
  title: 'Open workshop',
  words: 'Saturday, 10 to 4. Bring something that is broken.',
  rows: [
    ['Table', 'Places'],
    ['Clothes and bags', '8'],
    ['Lamps and radios', '5'],
    ['Bicycles', '3'],
  ],
};

const NOTES = `# ${WORKSHOP.title}

${WORKSHOP.words}

- [The street](https://example.com/street) is closed to cars.
- ![The hall](https://example.com/hall.png)
`;

const CODE = `/** Finds a free place at a table. */
export function place(table: string, taken: Map<string, number>): number | null {
  const next = (taken.get(table) ?? 0) + 1;
  return next <= 8 ? next : null;
}
`;

/**
 * The counts in the hunk header must fit the lines below: two unchanged lines and one removed make
 * 3, two unchanged and one added make 3 again. The leading space of an unchanged line is part of
 * the format.
 */
const DIFF = `diff --git a/tables.txt b/tables.txt
--- a/tables.txt
+++ b/tables.txt
@@ -1,3 +1,3 @@
 Clothes and bags
-Lamps
+Lamps and radios
 Bicycles
`;

/**
 * The empty line ends the headers; what follows it is the body.
 */
const MAIL = `From: Ana <ana@example.com>
To: Workshop <workshop@example.com>
Subject: Saturday
Date: Thu, 02 Jan 2025 09:00:00 +0000
Content-Type: text/plain; charset=utf-8

I’ll bring the soldering iron.
`;

/**
 * The hours are written by hand and must agree with the "10 to 4" of the workshop's words. Line
 * ends are plain here and become CRLF, which the format asks for, when readableFiles lists the
 * calendar.
 */
const CALENDAR = `BEGIN:VCALENDAR
VERSION:2.0
BEGIN:VEVENT
UID:workshop
SUMMARY:${WORKSHOP.title}
DTSTART:20250104T100000
DTEND:20250104T160000
END:VEVENT
END:VCALENDAR
`;

/**
 * The output is stored, not computed: 8, 5 and 3 repeat the places in the workshop's rows, and 16
 * is their sum. Change them together.
 */
const NOTEBOOK = {
  nbformat: 4,
  nbformat_minor: 5,
  metadata: { language_info: { name: 'python' } },
  cells: [
    { cell_type: 'markdown', metadata: {}, source: [`# ${WORKSHOP.title}\n`, WORKSHOP.words] },
    {
      cell_type: 'code',
      metadata: {},
      execution_count: 1,
      source: ['sum([8, 5, 3])'],
      outputs: [{ output_type: 'execute_result', execution_count: 1, metadata: {}, data: { 'text/plain': ['16'] } }],
    },
  ],
};

const DRAWING = `<svg xmlns="http://www.w3.org/2000/svg" width="240" height="160" viewBox="0 0 240 160"><rect width="240" height="160" rx="16" fill="#3a6ea5"/><circle cx="120" cy="80" r="44" fill="none" stroke="#fff" stroke-width="10"/><path d="M120 80V52M120 80l20 12" stroke="#fff" stroke-width="10" stroke-linecap="round"/></svg>`;

/**
 * Gives "Table,Places", then "Clothes and bags,8" and so on, with a line break after the last row
 * too.
 */
const TABLE = `${WORKSHOP.rows.map((row) => row.join(',')).join('\n')}\n`;

/**
 * The zip, the tar and the tgz all pack this one list, so they unpack to the same two files.
 */
const PACKED: Entry[] = [
  ['workshop/notes.md', NOTES],
  ['workshop/tables.csv', TABLE],
];

/** One file of each kind that the app can read, by name. */
export const readableFiles = (): Entry[] => [
  ['notes.md', NOTES],
  ['places.ts', CODE],
  ['workshop.json', JSON.stringify({ title: WORKSHOP.title, number: 7, places: { clothes: 8, lamps: 5, bicycles: 3 } })],
  ['clock.svg', DRAWING],
  ['workshop.docx', docxOf(WORKSHOP)],
  ['workshop.xlsx', xlsxOf(WORKSHOP)],
  ['workshop.pptx', pptxOf(WORKSHOP)],
  ['workshop.odt', openDocumentOf('text', WORKSHOP)],
  ['workshop.ods', openDocumentOf('spreadsheet', WORKSHOP)],
  ['workshop.odp', openDocumentOf('presentation', WORKSHOP)],
  ['workshop.rtf', `{\\rtf1\\ansi{\\b ${WORKSHOP.title}}\\par ${WORKSHOP.words}\\par}`],
  ['workshop.epub', epubOf(WORKSHOP)],
  ['stages.parquet', fs.readFileSync(path.join(import.meta.dirname, 'stages.parquet'))],
  ['places.ipynb', JSON.stringify(NOTEBOOK)],
  ['saturday.eml', MAIL],
  ['saturday.ics', CALENDAR.replaceAll('\n', '\r\n')],
  ['ana.vcf', 'BEGIN:VCARD\r\nVERSION:4.0\r\nFN:Ana Reis\r\nEMAIL:ana@example.com\r\nEND:VCARD\r\n'],
  ['welcome.srt', '1\n00:00:01,000 --> 00:00:03,000\nWelcome to the workshop.\n\n2\n00:00:03,500 --> 00:00:06,000\nWhat is broken?\n'],
  ['tables.diff', DIFF],
  ['workshop.zip', zipOf(PACKED)],
  ['workshop.tar', tarOf(PACKED)],
  ['workshop.tgz', zlib.gzipSync(tarOf(PACKED))],
  ['notes.md.gz', zlib.gzipSync(NOTES)],
];

/** A page that is only whole with the two files beside it. */
export const pageFiles: Entry[] = [
  [
    'site/index.html',
    `<!doctype html>
<html>
<head><title>Which table?</title><link rel="stylesheet" href="style.css"></head>
<body><h1>Which table?</h1><button>Ask</button><p></p><script src="tables.js"></script></body>
</html>
`,
  ],
  ['site/style.css', 'body { font: 18px system-ui; padding: 24px } h1 { color: #3a6ea5 } button { font: inherit; padding: 8px 20px; border-radius: 20px }\n'],
  ['site/tables.js', "const tables = ['Clothes and bags', 'Lamps and radios', 'Bicycles'];\ndocument.querySelector('button').onclick = () => {\n  document.querySelector('p').textContent = tables[Math.floor(Math.random() * tables.length)];\n};\n"],
];

export const tableFile: Entry = ['tables.csv', TABLE];

/** The stages of a long walk. */
export const stagesFile: Entry = ['stages.csv', 'from,to,km\nLisbon,Santarém,85\nSantarém,Coimbra,125\nCoimbra,Porto,170\n'];
