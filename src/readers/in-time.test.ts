import { expect, it, vi } from 'vitest';

import type { FileFormat } from '@/foundation/file-kinds/table';

import type { PageContent, SheetsContent } from './contents';
import { zipped } from './fixture';
import { readFile } from './formats';

/** Every look at the clock finds it a second on, so that long work is soon over. */
function hurry() {
  let now = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 1000));
}

const paragraphs = '<w:p><w:r><w:t>Word</w:t></w:r></w:p>'.repeat(100_000);
const rows = (count: number) => '<row><c><v>1</v></c></row>'.repeat(count);
const workbook = (sheet: string, strings = '') =>
  zipped({
    'xl/workbook.xml': '<workbook><sheets><sheet name="One" r:id="a"/></sheets></workbook>',
    'xl/_rels/workbook.xml.rels': '<R><Relationship Id="a" Type="/worksheet" Target="a.xml"/></R>',
    'xl/sharedStrings.xml': `<sst>${strings}</sst>`,
    'xl/a.xml': `<worksheet><sheetData>${sheet}</sheetData></worksheet>`,
  });
const endless = workbook(`${rows(3)}<row><c t="s"><v>999999999</v></c></row>`, '<si><t>x</t></si>'.repeat(1_000_000));

it.each<[string, FileFormat, Uint8Array]>([
  ['a text', 'docx', zipped({ 'word/document.xml': `<w:document><w:body>${paragraphs}</w:body></w:document>` })],
  ['a workbook that asks for a text far away', 'xlsx', endless],
])('shows the start of %s that takes too long, and says so', async (_, format, bytes) => {
  hurry();
  const content = (await readFile(format, bytes)) as PageContent | SheetsContent;
  expect(content.clipped).toBe(true);
  if (content.view === 'page') expect(content.markdown).toMatch(/^Word/);
  else expect(content.sheets[0]?.rows).toEqual([['1'], ['1'], ['1']]);
});

it('refuses what takes too long before there is anything to show', async () => {
  hurry();
  const bytes = zipped({ 'word/document.xml': `<w:document><w:body>${'<w:p/>'.repeat(500_000)}</w:body></w:document>` });
  await expect(readFile('docx', bytes)).rejects.toMatchObject({ code: 'too-large' });
});
