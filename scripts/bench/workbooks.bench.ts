/*
 * Packs three large documents in memory while the module loads, so that making them is not timed.
 * Each case then hands one to its reader. The time comes with pauses: the total, and the longest
 * that the reader held up everything else.
 */
import { strToU8, zipSync } from 'fflate';

import { readDocx } from '../../src/readers/docx';
import { readOds } from '../../src/readers/ods';
import { readXlsx } from '../../src/readers/xlsx';
import { timeWithPauses } from './timing';

/**
 * Also the number of shared texts: a cell's value is its row's index, so B5 holds 4 and points to
 * “Text number 4”.
 */
const ROWS = 60_000;
/**
 * No more than the 20 letters that name the columns below.
 */
const COLUMNS = 20;

const rows = (row: (index: number) => string, count = ROWS) => Array.from({ length: count }, (_, index) => row(index)).join('');
const cells = (cell: (column: number) => string) => Array.from({ length: COLUMNS }, (_, column) => cell(column)).join('');
/**
 * Keys are paths inside the archive. The lowest compression keeps the packing quick.
 */
const packed = (members: Record<string, string>) =>
  zipSync(Object.fromEntries(Object.entries(members).map(([path, text]) => [path, strToU8(text)])), { level: 1 });

/** 40 MB of cells, each second one a shared text. */
const workbook = packed({
  'xl/workbook.xml': '<workbook><sheets><sheet name="All" r:id="a"/></sheets></workbook>',
  'xl/_rels/workbook.xml.rels': '<Relationships><Relationship Id="a" Type="x/worksheet" Target="sheet.xml"/></Relationships>',
  'xl/sharedStrings.xml': `<sst>${rows((index) => `<si><t>Text number ${index}</t></si>`)}</sst>`,
  'xl/sheet.xml': `<worksheet><sheetData>${rows((row) => {
    const letters = 'ABCDEFGHIJKLMNOPQRST';
    return `<row r="${row + 1}">${cells((column) => `<c r="${letters[column]}${row + 1}"${column % 2 ? ' t="s"' : ''}><v>${row}</v></c>`)}</row>`;
  })}</sheetData></worksheet>`,
});

/**
 * 82 characters, which 24,000 rows of 20 cells bring to about 39 MB.
 */
const CELL = '<table:table-cell office:value-type="float"><text:p>12</text:p></table:table-cell>';
const sheet = packed({
  'content.xml': `<c><table:table>${rows(() => `<table:table-row>${cells(() => CELL)}</table:table-row>`, 24_000)}</table:table></c>`,
});

const document = packed({
  'word/document.xml': `<w:document><w:body>${rows((index) => `<w:p><w:pPr><w:jc w:val="left"/></w:pPr><w:r><w:rPr><w:b/></w:rPr><w:t>Word ${index}</w:t></w:r></w:p>`, 200_000)}</w:body></w:document>`,
});

/**
 * Gives a function, so a document is read only when its case is run.
 */
const timed = (run: () => Promise<unknown>) => async () => ({ Korvu: await timeWithPauses(run) });

export const cases = {
  'the first rows of a workbook with 40 MB of cells': timed(() => readXlsx(workbook)),
  'the same of an OpenDocument one': timed(() => readOds(sheet)),
  'the start of a text document of 20 MB': timed(() => readDocx(document)),
};
