import { expect, test } from 'vitest';

import type { FileFormat } from '@/foundation/file-kinds/table';

import { contentMarkdown } from './content-markdown';
import { fixture, zipped } from './fixture';
import { readFile } from './formats';

const lines = (...each: string[]) => each.join('\r\n');

// What Word writes: each drawing for newer programs, and once more for older ones.

const run = (text: string, look = '') => `<w:r><w:rPr>${look}</w:rPr><w:t xml:space="preserve">${text}</w:t></w:r>`;
const paragraph = (content: string, look = '') => `<w:p><w:pPr>${look}</w:pPr>${content}</w:p>`;
const boxed = (text: string) => `<w:txbxContent>${paragraph(run(text))}</w:txbxContent>`;
const alternatives = (needs: string, choice: string, fallback: string) =>
  `<mc:AlternateContent><mc:Choice Requires="${needs}">${choice}</mc:Choice><mc:Fallback>${fallback}</mc:Fallback></mc:AlternateContent>`;
const wordBox = (text: string) =>
  `<w:r>${alternatives('wps', `<w:drawing><wps:txbx>${boxed(text)}</wps:txbx></w:drawing>`, `<w:pict><v:textbox>${boxed(text)}</v:textbox></w:pict>`)}</w:r>`;
const face = `<w:r>${alternatives('w16se', '<w16se:symEx w16se:char="1F60A"/>', '<w:t>😊</w:t>')}</w:r>`;
const word = (body: string, more: Record<string, string> = {}) =>
  zipped({ 'word/document.xml': `<w:document><w:body>${body}</w:body></w:document>`, ...more });

const level = (depth: number, format: string, text: string) =>
  `<w:lvl w:ilvl="${depth}"><w:start w:val="1"/><w:numFmt w:val="${format}"/>${text.startsWith('%1.%2') ? '<w:isLgl/>' : ''}<w:lvlText w:val="${text}"/></w:lvl>`;
const clause = (text: string, depth: number, id = 1) =>
  paragraph(run(text), `<w:numPr><w:ilvl w:val="${depth}"/><w:numId w:val="${id}"/></w:numPr>`);
const NUMBERING = `<w:numbering>
  <w:abstractNum w:abstractNumId="7">${level(0, 'upperRoman', 'Article %1')}${level(1, 'decimal', '%1.%2')}${level(2, 'lowerLetter', '(%3)')}</w:abstractNum>
  <w:abstractNum w:abstractNumId="8">${level(0, 'decimal', '%1.')}</w:abstractNum>
  <w:num w:numId="1"><w:abstractNumId w:val="7"/></w:num><w:num w:numId="2"><w:abstractNumId w:val="8"/></w:num>
  <w:num w:numId="3"><w:abstractNumId w:val="8"/><w:lvlOverride w:ilvl="0"><w:startOverride w:val="1"/></w:lvlOverride></w:num></w:numbering>`;
const STYLES = `<w:styles>
  <w:style w:type="paragraph" w:styleId="H"><w:name w:val="heading 1"/><w:pPr><w:numPr><w:numId w:val="1"/></w:numPr></w:pPr></w:style>
  <w:style w:type="character" w:styleId="R"><w:name w:val="footnote reference"/><w:rPr><w:vertAlign w:val="superscript"/></w:rPr></w:style></w:styles>`;

// A slide with an equation: newer programs get the words, older ones a picture in place of the whole box.

const slide = (tree: string) =>
  zipped({
    'ppt/presentation.xml': '<p:presentation><p:sldIdLst><p:sldId r:id="r"/></p:sldIdLst></p:presentation>',
    'ppt/_rels/presentation.xml.rels': '<R><Relationship Id="r" Type="/slide" Target="slides/a.xml"/></R>',
    'ppt/slides/a.xml': `<p:sld><p:cSld><p:spTree>${tree}</p:spTree></p:cSld></p:sld>`,
  });
const shape = (...pieces: string[]) => `<p:sp><p:txBody><a:p>${pieces.join('')}</a:p></p:txBody></p:sp>`;
const words = (text: string) => `<a:r><a:t>${text}</a:t></a:r>`;
const SUM =
  '<a14:m><m:oMath><m:nary><m:naryPr><m:chr m:val="∑"/></m:naryPr><m:sub><m:r><m:t>i=1</m:t></m:r></m:sub><m:sup><m:r><m:t>∞</m:t></m:r></m:sup><m:e><m:sSup><m:e><m:r><m:t>x</m:t></m:r></m:e><m:sup><m:r><m:t>10</m:t></m:r></m:sup></m:sSup></m:e></m:nary></m:oMath></a14:m>';

const sheet = (cells: string) =>
  zipped({
    'xl/workbook.xml': '<workbook><sheets><sheet name="a" r:id="r"/></sheets></workbook>',
    'xl/_rels/workbook.xml.rels': '<R><Relationship Id="r" Type="/worksheet" Target="a.xml"/></R>',
    'xl/sharedStrings.xml': '<sst><si><r><t>10</t></r><r><rPr><vertAlign val="superscript"/></rPr><t>3</t></r><r><t> m</t></r></si></sst>',
    'xl/a.xml': `<worksheet><sheetData><row>${cells}</row></sheetData></worksheet>`,
  });

// Mails whose text goes on after a picture, and those that pass on another.

const PICTURE = lines('Content-Type: image/png; name="quay.png"', 'Content-Disposition: inline; filename=quay.png', 'Content-Transfer-Encoding: base64', '', 'QUJD');
const parts = (kind: string, mark: string, ...each: string[]) =>
  lines(`Content-Type: multipart/${kind}; boundary="${mark}"`, '', ...each.map((part) => lines(`--${mark}`, part)), `--${mark}--`, '');
const mail = (content: string) => Buffer.from(lines('From: a@b.c', 'Subject: Quay', content));
const text = (type: string, ...each: string[]) => lines(`Content-Type: text/${type}; charset=utf-8`, '', ...each);
const mailed = (...blocks: string[]) => ['# Quay', '**From** a@b.c', '---', ...blocks].join('\n\n');
const attached = (name: string) => ['---', '**Attachments**', `- ${name}`];

const event = (...each: string[]) => lines('BEGIN:VEVENT', ...each, 'END:VEVENT');
const calendar = (...each: string[]) => Buffer.from(lines('BEGIN:VCALENDAR', ...each, 'END:VCALENDAR'));

/** A letter with boxes, a picture with its caption, a formula, and clauses that go on after paragraphs between them. */
const letter = (clauses: string, picture = '![](korvu-picture:0)') => `Ada Reis

Quay 7

Dear Ada, the rent is 640¹ for 10³ m² and H₂O.

Sign by 1 June

Between us:

${clauses}

${picture}Figure 1: the quay

Look:

The sum is a/4=x² here.`;

const TERMS = `The rent is 640¹ for 10³ m², with H₂O.

The sum is a/4=x² here.

1. One
2. Two`;

test.each<[string, FileFormat, Uint8Array, string]>([
  [
    'a letter of a word processor',
    'odt',
    fixture('contract.odt'),
    letter('1. Rent\n    - 1.1 It is due.\n\n      On Mondays.\n    - 1.2 It is high.\n\nBoth agree.\n\n- 1.3 It stays.\n    - (a) In spring\n2. Tides\n\nSo be it.\n\n3. End'),
  ],
  [
    'the same in another format',
    'docx',
    fixture('contract.docx'),
    letter('1. Rent\n    - 1.1 It is due.\n\nOn Mondays.\n\n- 1.2 It is high.\n\nBoth agree.\n\n- 1.3 It stays.\n    - (a) In spring\n2. Tides\n\nSo be it.\n\n3. End'),
  ],
  [
    'the same as rich text',
    'rtf',
    fixture('contract.rtf'),
    letter(' 1\\. Rent\n\n 1.1 It is due.\n\nOn Mondays.\n\n 1.2 It is high.\n\nBoth agree.\n\n 1.3 It stays.\n\n (a) In spring\n\n 2\\. Tides\n\nSo be it.\n\n 3\\. End', ''),
  ],
  [
    'a book whose looks stand in a sheet of styles',
    'book',
    fixture('quay.epub'),
    '# Quay\n\n*Ada*\n\nThe rent is 640¹ for 10³ m² and H₂O.',
  ],
  ['terms out of Markdown', 'docx', fixture('terms.docx'), `# Terms\n\n${TERMS}\n\n   More of two.\n    - a. inner\n    - b. other\n\nBetween.\n\n3. Three`],
  ['the same in another format', 'odt', fixture('terms.odt'), `Terms\n\n${TERMS}\n\n   More of two.\n    - a. inner\n    - b. other\n\nBetween.\n\n3. Three`],
  ['the same as a book', 'book', fixture('terms.epub'), `# Terms\n\n# Terms\n\n---\n\n# Terms\n\n${TERMS}   More of two.\n    1. inner\n    2. other\n\nBetween.\n\n3. Three`],
  ['slides with a shape and a formula', 'odp', fixture('slides.odp'), '## 1\\. Tides\n\n10³ boats\n\nSign by 1 June\n\na=x²'],
  ['the same in another format', 'pptx', fixture('slides.pptx'), '## Slide 1\n\nTides\n\n10³ boats\n\nSign by 1 June\n\na=x²'],
  [
    'an equation in a box of words',
    'pptx',
    slide(alternatives('a14', shape(words('So '), SUM, words(' holds')), shape(words(' ')))),
    '## Slide 1\n\nSo ∑ᵢ₌₁^∞ x¹⁰ holds',
  ],
  [
    'an address in a box, a smile, and the number of a note',
    'docx',
    word(paragraph(wordBox('Quay 7') + run('Dear Ada ') + face) + paragraph(run('640') + run('1', '<w:rStyle w:val="R"/>')), { 'word/styles.xml': STYLES }),
    'Quay 7\n\nDear Ada 😊\n\n640¹',
  ],
  [
    'a box and a picture of an older program',
    'docx',
    word(paragraph(`<w:r><w:pict><v:shape><v:textbox>${boxed('Quay 7')}</v:textbox></v:shape></w:pict></w:r><w:r><w:pict><v:shape><v:imagedata r:id="p"/></v:shape></w:pict></w:r>`), {
      'word/_rels/document.xml.rels': '<R><Relationship Id="p" Type="/image" Target="a.png"/></R>',
      'word/a.png': 'x',
    }),
    'Quay 7\n\n![](korvu-picture:0)',
  ],
  [
    'clauses under numbered headings, and lists that begin anew',
    'docx',
    word(
      paragraph(run('Rent'), '<w:pStyle w:val="H"/>') +
        clause('Due', 1) + paragraph(run('On Mondays.')) + clause('High', 1) + clause('In spring', 2) +
        paragraph(run('Tides'), '<w:pStyle w:val="H"/>') + clause('Low', 1) +
        clause('a', 0, 2) + clause('b', 0, 2) + clause('c', 0, 3) + paragraph(run('-')) + clause('d', 0, 3),
      { 'word/styles.xml': STYLES, 'word/numbering.xml': NUMBERING },
    ),
    '# Article I Rent\n\n- 1.1 Due\n\nOn Mondays.\n\n- 1.2 High\n    - (a) In spring\n\n# Article II Tides\n\n- 2.1 Low\n1. a\n2. b\n1) c\n\n\\-\n\n2. d',
  ],
  [
    'rich text with a box, its copy for older programs, and one in a header',
    'rtf',
    Buffer.from(
      String.raw`{\rtf1{\header{\shp{\*\shpinst{\shptxt no\par}}}}Dear {\shp{\*\shpinst{\sp{\sn a}{\sv no}}{\shptxt\pard Quay 7\par Tea}}{\shprslt{\*\do{\dptxbxtext no\par}}}}Ada, 10{\super 3} m{\up6 2}{\up0 .}{\*\do\dptxbx{\dptxbxtext Old\par}}\par}`,
    ),
    'Quay 7\n\nTea\n\nOld\n\nDear Ada, 10³ m².',
  ],
  ['raised digits in a workbook', 'xlsx', sheet('<c t="s"><v>0</v></c><c t="inlineStr"><is><r><t>H</t></r><r><rPr><vertAlign val="subscript"/></rPr><t>2</t></r></is></c><c><v>2</v></c>'), '| 10³ m | H₂ | 2 |\n| --- | --- | --- |'],
  [
    'the same in a free one',
    'ods',
    zipped({
      'content.xml': `<o><style:style style:name="T"><style:text-properties style:text-position="33% 58%"/></style:style>
        <table:table><table:table-row><table:table-cell><text:p>10<text:span text:style-name="T">3</text:span> m</text:p></table:table-cell></table:table-row></table:table></o>`,
    }),
    '| 10³ m |\n| --- |',
  ],
  [
    'a mail with a picture in its text',
    'mail',
    mail(parts('mixed', 'm', text('plain', 'Look:'), PICTURE, text('plain', 'See you on Monday.'))),
    mailed('Look:', 'See you on Monday.', ...attached('quay.png (3 B)')),
  ],
  [
    'the same in two forms',
    'mail',
    mail(parts('alternative', 'a', text('plain', 'All'), parts('mixed', 'm', text('html', '<p>Al'), PICTURE, text('html', '<p>l')))),
    mailed('All', ...attached('quay.png (3 B)')),
  ],
  [
    'a mail of a web page, with another one enclosed',
    'mail',
    mail(parts('mixed', 'm', text('html', '<p>10<sup>3</sup> boats</p>'), lines('Content-Type: message/rfc822', '', 'Subject: Tea', '', 'theirs'))),
    mailed('10³ boats', ...attached('Tea (24 B)')),
  ],
  [
    'days, a course and a length',
    'calendar',
    calendar(
      event('SUMMARY:Fair', 'DTSTART;VALUE=DATE:20250105', 'DTEND;VALUE=DATE:20250106'),
      event('SUMMARY:Trip', 'DTSTART;VALUE=DATE:20250130', 'DURATION:P3D'),
      event('SUMMARY:Course', 'DTSTART;TZID=Europe/Lisbon:20250106T190000', 'DURATION:PT1H30M', 'RRULE:FREQ=WEEKLY;BYDAY=MO,WE;UNTIL=20250630T170000Z', 'EXDATE;TZID=Europe/Lisbon:20250113T190000', 'EXDATE:20250120T190000Z'),
      event('SUMMARY:Board', 'DTSTART:20250107T233000Z', 'DTEND:20250108T003000Z', 'RRULE:FREQ=MONTHLY;INTERVAL=2;BYDAY=1TU;COUNT=5', 'STATUS:CANCELLED'),
    ),
    `| Event | Starts | Ends | Repeats | Status |
| --- | --- | --- | --- | --- |
| Fair | 2025-01-05 | 2025-01-05 |  |  |
| Trip | 2025-01-30 | 2025-02-01 |  |  |
| Course | 2025-01-06 19:00 (Europe/Lisbon) | 2025-01-06 20:30 (Europe/Lisbon) | weekly on Mon, Wed until 2025-06-30 except 2025-01-13, 2025-01-20 |  |
| Board | 2025-01-07 23:30 UTC | 2025-01-08 00:30 UTC | every 2 months on first Tue 5 times | cancelled |`,
  ],
  [
    'a meeting that is called off',
    'calendar',
    calendar('METHOD:CANCEL', event('SUMMARY:Tea', 'DTSTART:20250107T090000', 'STATUS:CONFIRMED')),
    '| Event | Starts | Status |\n| --- | --- | --- |\n| Tea | 2025-01-07 09:00 | cancelled |',
  ],
])('%s (%s)', async (_, format, bytes, expected) => {
  const content = (await readFile(format, bytes))!;
  expect(content.view === 'page' ? content.markdown : contentMarkdown(content).markdown).toBe(expected);
});
