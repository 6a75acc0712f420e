import { expect, it, test, vi } from 'vitest';

import type { FileFormat } from '@/foundation/file-kinds/table';

import { formatMoment, tidyNumber } from './cell-text';
import type { SheetsContent } from './contents';
import { fixture, zipped } from './fixture';
import { readFile } from './formats';
import { lookOf, numberText } from './number-looks';
import { SheetRows } from './sheet-rows';
import { localName } from './xml';

vi.mock('./xml', { spy: true });

const read = async (format: FileFormat, bytes: Uint8Array) => (await readFile(format, bytes)) as SheetsContent;

const COSTS = {
  Date: '2024-02-29',
  'German date': '2024-02-29',
  'Long date': '2024-02-29',
  Moment: '2024-02-29 13:30',
  Time: '07:05',
  Hours: '40:30',
  Minutes: '95:07',
  Euros: '1,234.50 €',
  Kroner: '-1234.5',
  Dollars: '$99.90',
  Days: '3',
  Share: '12.3%',
  Sum: '0.3',
  Yes: 'TRUE',
  Merged: 'beside',
  '': 'below',
};

test.each(['costs-openpyxl.xlsx', 'costs-1904.xlsx', 'costs-libreoffice.xlsx', 'costs-gnumeric.xlsx'])(
  '%s shows dates, hours and amounts as what they are',
  async (name) => {
    const [costs, second] = (await read('xlsx', fixture(name))).sheets;
    expect(costs?.rows[0]).toEqual(['Looks like a number, a date or an amount']);
    expect(Object.fromEntries(costs?.rows.filter(({ length }) => length === 2) ?? [])).toMatchObject(COSTS);
    expect(second).toEqual({ name: 'Second', rows: [['', 'corner']], more: false });
  },
);

it('shows OpenDocument sheets with the texts of their cells', async () => {
  const [costs] = (await read('ods', fixture('costs-libreoffice.ods'))).sheets;
  expect(Object.fromEntries(costs?.rows ?? [])).toMatchObject({ 'German date': '29.02.2024', Hours: '40:30', Euros: '1,234.50 €', '': 'below' });
});

test.each([
  ['General', 'plain'],
  ['#,##0.00 "d"', 'plain'],
  ['_-* #,##0.00\\ _K_M_-;[Red]-* #,##0.00\\ _D_M_-', 'plain'],
  ['[$-409]d-mmm-yy', 'date'],
  ['mmm', 'date'],
  ['h:mm AM/PM', 'time'],
  ['m/d/yy h:mm', 'moment'],
  ['0.0%', 'percent'],
  ['[hh]:mm:ss', '[hh]'],
])('the format %s looks like %s', (code, look) => expect(lookOf(code)).toBe(look));

test.each([
  [25569, 'date', false, '1970-01-01'],
  [25569.5, 'moment', false, '1970-01-01 12:00'],
  [24107, 'moment', true, '1970-01-01'],
  [0.75, 'time', false, '18:00'],
  [0.5, 'date', false, '1899-12-30'],
  [0.5, 'moment', false, '12:00'],
  [-0.0625, '[h]', false, '-1:30'],
  [1, '[ss]', false, '86400'],
] as const)('%d as %s is written', (value, look, is1904, expected) => expect(numberText(value, look, is1904)).toBe(expected));

const SCALED = '[>=1000000]$0.0,,"M";[>=1000]$0.0,"K";$0';

// As LibreOffice shows them.
test.each([
  [-3, '#,##0.00 [$€-407];[RED]-#,##0.00 [$€-407]', '-3.00 €'],
  [-30, '"$"#,##0.00_);("$"#,##0.00)', '($30.00)'],
  [0, '_("$"* #,##0.00_);_("$"* \\(#,##0.00\\);_("$"* "-"??_);_(@_)', '$-'],
  [123456789, '[$£-809]#,##0', '£123,456,789'],
  [-1234.567, '[$CHF] #,##0.##', '-CHF 1,234.57'],
  [1234567, '$#,##0.0,"k"', '$1,234.6k'],
  [0.5, '[$-409]0.000', '0.5'],
  [2_500_000, SCALED, '$2.5M'],
  [45_000, SCALED, '$45.0K'],
  [950, SCALED, '$950'],
  [-45_000, SCALED, '-$45000'],
  [-5, '[Red][<0]($0);$0', '($5)'],
  [-5, '[<-3]$0.0;$0', '-$5.0'],
])('%d in the format %s is the amount %s', (value, code, expected) => expect(numberText(value, lookOf(code), false)).toBe(expected));

it('writes numbers without the traces of their making', () => {
  expect([0.1 + 0.2, 1e21, -0, 7].map(tidyNumber)).toEqual(['0.3', '1e+21', '0', '7']);
  expect([formatMoment(NaN, true, true), formatMoment(1000, false, true)]).toEqual(['', '00:00:01']);
});

it('takes rows up to its caps, and tells what it left out', () => {
  const rows = new SheetRows();
  ['', 'a', '', '', 'b', ''].forEach((cell) => rows.add([cell]));
  expect(rows.sheet('x')).toEqual({ name: 'x', rows: [['a'], [], [], ['b']], more: false });
  expect(Array.from({ length: 600 }, () => rows.add(['c'])).indexOf(false)).toBe(497);
  expect([rows.sheet('x').rows.length, rows.more]).toEqual([501, true]);
  const wide = new SheetRows();
  wide.add(Array.from({ length: 101 }, () => 'x'.repeat(2001)));
  expect([wide.rows[0]?.length, wide.rows[0]?.[0]?.length, wide.more]).toEqual([100, 2001, true]);
});

const RELATIONSHIPS = '<R><Relationship Id="a" Type="/worksheet" Target="a.xml"/><Relationship Id="b" Type="/chartsheet" Target="a.xml"/></R>';
const xlsx = (rows: string, { sheets = '<x:sheet name="One" r:id="a"/>', strings = '' } = {}) =>
  zipped({
    'xl/workbook.xml': `<x:workbook><x:sheets>${sheets}</x:sheets></x:workbook>`,
    'xl/_rels/workbook.xml.rels': RELATIONSHIPS,
    'xl/sharedStrings.xml': `<x:sst>${strings}</x:sst>`,
    'xl/a.xml': `<x:worksheet><x:sheetData>${rows}</x:sheetData></x:worksheet>`,
  });
const value = (text: string, attributes = '') => `<x:c ${attributes}><x:v>${text}</x:v></x:c>`;

test.each([
  ['holes', `<x:row r="1">${value('1', 'r="A1"')}</x:row><x:row r="3">${value('2', 'r="B3"')}</x:row>`, [['1'], [], ['', '2']]],
  ['types', `<x:row>${value('1', 't="b"')}${value('#N/A', 't="e"')}${value('2024-01-02T10:00:00.5Z', 't="d"')}${value('9', 't="s"')}${value('1', 't="s"')}</x:row>`, [['TRUE', '#N/A', '2024-01-02 10:00', '', 'b']]],
  ['a text of its own', '<x:row><x:c t="inlineStr"><x:is><x:t>a_x000D_</x:t><x:t>b_x005F_x</x:t></x:is></x:c></x:row>', [['a\rb_x']]],
  ['words after a thousand coloured rows', `${'<x:row><x:c s="1"/></x:row>'.repeat(1000)}<x:row r="1001">${value('1')}</x:row>`, [['1']]],
])('a workbook with %s', async (_, rows, expected) => {
  const strings = '<x:si><x:t>a</x:t></x:si><x:si><x:rPh><x:t>x</x:t></x:rPh><x:r><x:t>b</x:t></x:r></x:si>';
  expect((await read('xlsx', xlsx(rows, { strings }))).sheets[0]?.rows).toEqual(expected);
});

it('reads no more of a million cells than it shows', async () => {
  const wide = `<x:row>${value('1').repeat(5000)}</x:row>`;
  vi.mocked(localName).mockClear();
  const { sheets } = await read('xlsx', xlsx(wide.repeat(200) + `<x:row>${value('end')}</x:row>`));
  expect([sheets[0]?.rows.length, sheets[0]?.rows[0]?.length, sheets[0]?.rows.at(-1), sheets[0]?.more]).toEqual([201, 100, ['end'], true]);
  // A cell has two marks that begin and end.
  expect(vi.mocked(localName).mock.calls.length).toBeLessThan(5 * 201 * 101);
});

it('shows 24 sheets and says that there are more; charts are none', async () => {
  const one = '<x:sheet r:id="b"/><x:sheet r:id="a"/>';
  const { sheets, clipped } = await read('xlsx', xlsx(`<x:row>${value('1')}</x:row>`, { sheets: one.repeat(25) }));
  expect([sheets.length, sheets[0]?.name, clipped]).toEqual([24, 'Sheet', true]);
  await expect(read('xlsx', xlsx('', { sheets: '<x:sheet r:id="b"/>' }))).rejects.toMatchObject({ code: 'empty' });
  await expect(read('xlsx', fixture('harbour.docx'))).rejects.toMatchObject({ message: 'Not an Excel workbook.' });
});

it('follows the repeats of OpenDocument sheets only as far as they show', async () => {
  const cell = (text: string, attributes = '') => `<table:table-cell ${attributes}>${text && `<text:p>${text}</text:p>`}</table:table-cell>`;
  const row = (cells: string, count = 1) => `<table:table-row table:number-rows-repeated="${count}">${cells}</table:table-row>`;
  const table = (rows: string) => `<table:table table:name="T">${rows}</table:table>`;
  const ods = (tables: string) => read('ods', zipped({ 'content.xml': `<o>${tables}</o>` }));
  const gap = cell('', 'table:number-columns-repeated="16384"');
  const { sheets } = await ods(
    table(row(cell('a') + gap + cell('b<text:s text:c="3"/>c</text:p><text:p>d')) + row(gap, 1_000_000)) + table(row(cell('x'), 1_000_000)),
  );
  expect(sheets[0]).toEqual({ name: 'T', rows: [['a', ...Array(64).fill(''), 'b c\nd']], more: false });
  expect([sheets[1]?.rows.length, sheets[1]?.more]).toEqual([501, true]);
  expect((await ods(table(row(cell('a'))).repeat(25))).clipped).toBe(true);
  await expect(ods('')).rejects.toMatchObject({ code: 'empty' });
});

test.each(['snappy', 'gzip', 'zstd'])('reads Parquet packed by %s', async (name) => {
  const [sheet] = (await read('parquet', fixture(`boats-${name}.parquet`))).sheets;
  expect(sheet?.rows.slice(0, 3)).toEqual([
    ['name', 'crew', 'length', 'afloat', 'built', 'mark', 'more'],
    ['Boat 0', '9007199254740993', '0.3', 'true', '2024-02-29', '16 bytes', '{"a":[1,0]}'],
    ['Boat 1', '9007199254740994', '1.3', 'false', '2024-03-01 13:00', '16 bytes', ''],
  ]);
  expect([sheet?.rows.length, sheet?.more]).toEqual(name === 'zstd' ? [501, true] : [4, false]);
});

it('tells a Parquet file that it cannot unpack from a damaged one', async () => {
  await expect(read('parquet', fixture('boats-brotli.parquet'))).rejects.toMatchObject({ code: 'unsupported' });
  await expect(read('parquet', fixture('boats-zstd.parquet').subarray(0, 2000))).rejects.toMatchObject({ message: 'Not a Parquet file.' });
});
