/*
 * Tests the readers of Word, PowerPoint and OpenDocument files from their bytes to the Markdown
 * that comes out. Whole files from the fixtures are compared with one common text. For single
 * rules, small helpers wrap fragments of XML and zip them into packages with just the members that
 * the reader needs. The last tables and tests pin how unreadable files are refused, by code and
 * message, and what becomes of entities.
 */
import { expect, it, test } from 'vitest';

import type { FileFormat } from '@/foundation/file-kinds/table';

import type { PageContent } from './contents';
import { fixture, zipped } from './fixture';
import { readFile } from './formats';

/**
 * The cast holds because the one workbook that goes through here is refused before there is any
 * content.
 */
const read = async (format: FileFormat, bytes: Uint8Array) => (await readFile(format, bytes)) as PageContent;

/**
 * Backslashes are doubled for the template literal: the Markdown itself has 2\*3\*4.
 */
const HARBOUR = `# Harbour report

The *tide* was **high**, and ~~nobody~~ everybody saw it: 2\\*3\\*4 = 24, 3\\~5 boats, snake\\_case, "quotes" \\& \\<angles\\>. See [the harbour](<https://example.com/a_b?x=1&y=2>) or <https://example.com/c_d>.

## Boats

- First boat
- Second boat
    - Its mast
    - Its sail
- Third boat

Words between.

1. Cast off
2. Sail on

| Boat | Length | Note |
| --- | --- | --- |
| Ada | 12.5 | *fast* |
| Bob | 7 | a \\| b |

![](korvu-picture:0)

注意：请看 und Übung. The end.`;

const SAME: [name: string, format: FileFormat][] = [
  ['harbour.docx', 'docx'],
  ['harbour-office.docx', 'docx'],
  ['harbour.odt', 'odt'],
  ['harbour-office.odt', 'odt'],
];

test.each(SAME)('%s reads like the same text from other programs', async (name, format) => {
  const { markdown, pictures } = await read(format, fixture(name));
  expect(markdown).toBe(HARBOUR);
  expect(pictures.map(({ type }) => type)).toEqual(['image/png']);
});

it('reads the same text as slides, in the same words', async () => {
  const { markdown } = await read('pptx', fixture('harbour.pptx'));
  // Marks of lists and headings are taken off on both sides, as slides have other levels than the
  // text. "    - Its mast" is compared as "Its mast", and the number "1\. " of a slide's title
  // goes too.
  const lines = markdown.split('\n').map((line) => line.replace(/^\s*(?:- |\d\. |#+ (?:1\\\. )?)?/, ''));
  const expected = HARBOUR.split('\n').map((line) => line.replace(/^\s*(?:- |\d\. |#+ )/, ''));
  // A line may also be bold as a whole in the deck. The picture is the one line left over, since
  // the deck gives it a label, which the next check expects.
  expect(expected.filter((line) => !lines.includes(line) && !lines.includes(`**${line}**`))).toEqual(['![](korvu-picture:0)']);
  expect(markdown).toContain('## Slide 2\n\n![dot.png](korvu-picture:0)\n\n---');
});

/**
 * Members in more are spread last, so they could also replace the document itself.
 */
const docx = (body: string, more: Record<string, string | Uint8Array> = {}) =>
  zipped({ 'word/document.xml': `<w:document><w:body>${body}</w:body></w:document>`, ...more });
const run = (text: string, look = '') => `<w:r><w:rPr>${look}</w:rPr><w:t>${text}</w:t></w:r>`;
const paragraph = (content: string, properties = '') => `<w:p><w:pPr>${properties}</w:pPr>${content}</w:p>`;
const cell = (text: string, span = 1) => `<w:tc><w:tcPr><w:gridSpan w:val="${span}"/></w:tcPr>${paragraph(run(text))}</w:tc>`;

// Each row has a name, the body of a document and its Markdown. An outline level of 8 counts from
// 0 and would be the ninth, but Markdown ends at six signs. A cell with a span of 3 is followed by
// two empty ones, which makes four columns with its neighbour. The address is put together from
// both runs and ends before the blank.
test.each([
  ['an address cut into runs', paragraph(run('on https://exa') + run('mple.com/a_b today')), 'on <https://example.com/a_b> today'],
  ['moved, inserted and deleted words', paragraph(`<w:moveTo>${run('a')}</w:moveTo><w:ins>${run('b')}</w:ins><w:del>${run('c')}</w:del>`), 'ab'],
  ['bold that is switched off', paragraph(run('a ', '<w:b w:val="0"/>') + run('b', '<w:b/><w:i/>')), 'a ***b***'],
  ['lines that look like a list', paragraph('<w:r><w:t>1. a</w:t><w:br/><w:t>- b</w:t></w:r>'), '1\\. a  \n\\- b'],
  ['headings by level', paragraph(run('C #', '<w:b/>'), '<w:outlineLvl w:val="8"/>'), '###### C \\#'],
  ['cells over several columns', `<w:tbl><w:tr>${cell('a', 3)}${cell('b|c')}</w:tr></w:tbl>`, '| a |  |  | b\\|c |\n| --- | --- | --- | --- |'],
  ['a link without an address', paragraph(`<w:hyperlink w:anchor="x">${run('there')}</w:hyperlink>`), 'there'],
])('Word documents: %s', async (_, body, expected) => {
  expect((await read('docx', docx(body))).markdown).toBe(expected);
});

it('leaves out pictures that nobody could see, and reads on', async () => {
  // The line breaks in the description have to become one blank, or the picture's label would tear
  // the paragraph apart.
  const drawing = (id: string) => `<w:r><w:drawing><wp:docPr descr="two\n\nlines"/><a:blip r:embed="${id}"/></w:drawing></w:r>`;
  const names = ['a.emf', 'large.png', 'missing.png', 'b.png'];
  const { markdown, pictures } = await read(
    'docx',
    docx(paragraph(run('x') + names.map(drawing).join('')), {
      'word/_rels/document.xml.rels': `<R>${names.map((name) => `<Relationship Id="${name}" Type="/image" Target="${name}"/>`).join('')}</R>`,
      'word/a.emf': 'x',
      'word/large.png': new Uint8Array(7 * 1024 * 1024),
      'word/b.png': 'x',
    }),
  );
  // Of the four pictures only b.png is kept. It has the number 0 although it comes last, so
  // pictures that are left out use up no numbers.
  expect([markdown, pictures.length]).toEqual(['x![two lines](korvu-picture:0)', 1]);
});

/**
 * The root can have any name here, because the readers look only for what lies beneath it.
 */
const odt = (text: string, more: Record<string, string> = {}) =>
  zipped({ 'content.xml': `<o><office:body>${text}</office:body></o>`, ...more });
const slide = (...frames: string[]) =>
  `<draw:page>${frames.map((text) => `<draw:frame><draw:text-box>${text}</draw:text-box></draw:frame>`).join('')}</draw:page>`;

// The first slide opens with a paragraph, which becomes its title. The others open with a list and
// with a table, so they are named by their numbers and keep these blocks in the body.
it('gives slides the titles that they have', async () => {
  const item = '<text:list><text:list-item><text:p>b</text:p></text:list-item></text:list>';
  const table = '<draw:frame><table:table><table:table-row><table:table-cell><text:p>c</text:p></table:table-cell></table:table-row></table:table></draw:frame>';
  const deck = `<office:presentation>${slide('<text:p>a</text:p>', item)}${slide(item)}<draw:page>${table}</draw:page></office:presentation>`;
  expect((await read('odp', odt(deck))).markdown).toBe(
    '## 1\\. a\n\n- b\n\n---\n\n## Slide 2\n\n- b\n\n---\n\n## Slide 3\n\n| c |\n| --- |',
  );
});

// The covered cell counts twice, so the first row is a, two empty cells and b: four columns like
// the second row. The third row has nothing but covered cells and is dropped.
it('keeps the columns of a text beside merged cells', async () => {
  const cell = (text: string) => `<table:table-cell><text:p>${text}</text:p></table:table-cell>`;
  const row = (...cells: string[]) => `<table:table-row>${cells.join('')}</table:table-row>`;
  const covered = '<table:covered-table-cell table:number-columns-repeated="2"/>';
  const rows = row(cell('a'), covered, cell('b')) + row(cell('c'), cell('d'), cell('e'), cell('f')) + row(covered, covered);
  expect((await read('odt', odt(`<office:text><table:table>${rows}</table:table></office:text>`))).markdown).toBe(
    '| a |  |  | b |\n| --- | --- | --- | --- |\n| c | d | e | f |',
  );
});

// The first list ends at 2. The second goes on with its style and gets 3, the third starts anew at
// 1, and the last goes on from the list "one", which still stands at 2 because the second list
// counted on a copy.
it('goes on with the numbers of an earlier list', async () => {
  const styles =
    '<office:automatic-styles><text:list-style style:name="L"><text:list-level-style-number text:level="1"/></text:list-style></office:automatic-styles>';
  const numbered = (text: string, more = '') =>
    `<text:list text:style-name="L" ${more}>${[...text].map((each) => `<text:list-item><text:p>${each}</text:p></text:list-item>`).join('')}</text:list>`;
  const lists = [
    numbered('ab', 'xml:id="one"'),
    numbered('c', 'text:continue-numbering="true"'),
    numbered('d'),
    numbered('e', 'text:continue-list="one"'),
  ];
  // The styles stand beside the body and not in it, so the helper odt doesn't fit here. The
  // paragraphs between the lists keep them apart.
  const body = `${styles}<office:body><office:text>${lists.join('<text:p>-</text:p>')}</office:text></office:body>`;
  const { markdown } = await read('odt', zipped({ 'content.xml': `<o>${body}</o>` }));
  expect(markdown.match(/^\d.*$/gm)).toEqual(['1. a', '2. b', '3. c', '1. d', '3. e']);
});

const MANIFEST = 'META-INF/manifest.xml';
/** The beginning of an older file, and the name of one of its parts. */
const compound = (part: string) => Buffer.concat([Buffer.from('d0cf11e0', 'hex'), Buffer.from(part, 'utf16le')]);
/**
 * A ZIP archive has its directory at the end, so the first 5000 bytes of a longer one can't be
 * opened.
 */
const cut = (name: string) => fixture(name).subarray(0, 5000);

// Each row has a name, the format asked for, the bytes, and the code and message of the failure;
// without a message of its own, a failure repeats its code. The 60 million zero bytes pack into a
// small archive, so it is the unpacked size that counts. The 50,000 nested elements have to end in
// a proper refusal and not in an overflow of the stack.
test.each<[string, FileFormat, Uint8Array, string, string]>([
  ['nothing', 'docx', new Uint8Array(), 'empty', 'empty'],
  ['an old file', 'docx', compound('WordDocument'), 'unsupported', "It's in an older format."],
  ['a locked file', 'xlsx', compound('EncryptedPackage'), 'encrypted', 'encrypted'],
  ['a cut document', 'docx', cut('harbour.docx'), 'damaged', 'Not a ZIP archive.'],
  ['another kind', 'docx', fixture('harbour.odt'), 'damaged', 'Not a Word document.'],
  ['another kind', 'pptx', fixture('harbour.odt'), 'damaged', 'Not a PowerPoint deck.'],
  ['another kind', 'odt', fixture('harbour.docx'), 'damaged', 'Not an OpenDocument file.'],
  ['no body', 'docx', zipped({ 'word/document.xml': '<w:document/>' }), 'damaged', 'The document has no body.'],
  ['no words', 'docx', docx(paragraph('')), 'empty', 'empty'],
  ['one endless paragraph', 'docx', docx(paragraph(run('x'.repeat(600_001)))), 'too-large', 'too-large'],
  ['a bomb', 'docx', zipped({ 'word/document.xml': new Uint8Array(60e6) }), 'too-large', 'too-large'],
  ['deep nesting', 'docx', docx('<w:sdt><w:sdtContent>'.repeat(50_000)), 'damaged', 'The document is nested too deeply.'],
  ['a password', 'odt', odt('cipher', { [MANIFEST]: '<m:file-entry><m:encryption-data/></m:file-entry>' }), 'encrypted', 'encrypted'],
  ['a package without content', 'odt', zipped({ [MANIFEST]: '<m/>' }), 'encrypted', 'Not an OpenDocument file.'],
  ['a text', 'odp', odt('<office:text/>'), 'damaged', 'The deck has no slides.'],
])('%s as %s is refused', async (_, format, bytes, code, message) => {
  await expect(read(format, bytes)).rejects.toMatchObject({ code, message });
});

// Just the predefined &amp; is decoded. The names a and b stay in the text with their signs
// escaped, so neither the declared value nor the content of the file that b points to gets in.
it('leaves the entities that a file makes up as they stand', async () => {
  const bytes = zipped({
    'word/document.xml': `<!DOCTYPE d [<!ENTITY a "x"><!ENTITY b SYSTEM "file:///etc/passwd">]><w:document><w:body>${paragraph(run('&amp;&a;&b;'))}</w:body></w:document>`,
  });
  expect((await read('docx', bytes)).markdown).toBe('\\&\\&a;\\&b;');
});
