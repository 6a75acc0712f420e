/*
 * Writes the smallest office documents by hand, as XML strings packed into a zip. Each exported
 * function takes the same Text, uses the fields its format has room for, and returns the finished
 * bytes. The three Microsoft formats go through packageOf, which adds the content types and the
 * root relationship; OpenDocument and EPUB list their entries themselves. No function escapes what
 * it inserts, so a title, words or cells must already be valid inside XML, and a title inside an
 * attribute as well.
 */
import { zipOf, type Entry } from './archives';

const XML = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n';
const PACKAGE = 'http://schemas.openxmlformats.org/package/2006';
const OFFICE = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
const MAIN = 'http://schemas.openxmlformats.org';
const KIND = 'application/vnd.openxmlformats-officedocument';

/** A text with one table: what every office format can hold. */
export interface Text {
  /**
   * Doubles as the name of the sheet in xlsx and of the table in OpenDocument, so it must also be
   * valid as such a name.
   */
  title: string;
  words: string;
  /**
   * Rows of cells, from top to bottom and left to right. Slides and books leave them out.
   */
  rows: readonly (readonly string[])[];
}

/** The parts of an office package by their paths, each with its content type, beginning with the main one. */
function packageOf(parts: readonly [path: string, type: string, content: string][], links: readonly Entry[] = []): Buffer {
  // Each part gets its full type here: wordprocessingml.document.main becomes
  // application/vnd.openxmlformats-officedocument.wordprocessingml.document.main+xml. The links
  // need no entry, because the default for the rels extension covers them.
  const types = parts.map(([path, type]) => `<Override PartName="/${path}" ContentType="${KIND}.${type}+xml"/>`).join('');
  // The root relationship points at parts[0], which is how a reader finds the main part. The list
  // must therefore not be empty, and the main part must come first. Parts get their XML
  // declaration here; links come from relationships, which has already put one in.
  return zipOf([
    [
      '[Content_Types].xml',
      `${XML}<Types xmlns="${PACKAGE}/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Default Extension="xml" ContentType="application/xml"/>${types}</Types>`,
    ],
    ['_rels/.rels', relationships([['officeDocument', parts[0]![0]]])],
    ...parts.map(([path, , content]): Entry => [path, XML + content]),
    ...links,
  ]);
}

/**
 * Ids follow the position, from rId1 on, and the documents refer to them by that name: the
 * workbook's r:id="rId1" means the first target given here. A target is relative to the folder of
 * the part that owns the relationships, so worksheets/sheet1.xml under xl means
 * xl/worksheets/sheet1.xml.
 */
const relationships = (targets: readonly [type: string, target: string][]) =>
  `${XML}<Relationships xmlns="${PACKAGE}/relationships">${targets.map(([type, target], index) => `<Relationship Id="rId${index + 1}" Type="${OFFICE}/${type}" Target="${target}"/>`).join('')}</Relationships>`;

export function docxOf({ title, words, rows }: Text): Buffer {
  // Without a style the && yields the empty string, so no properties are written.
  const paragraph = (text: string, style = '') => `<w:p>${style && `<w:pPr><w:pStyle w:val="${style}"/></w:pPr>`}<w:r><w:t>${text}</w:t></w:r></w:p>`;
  // The text of a cell has to sit in a paragraph of its own; the format allows no bare text in a
  // cell.
  const table = rows.map((row) => `<w:tr>${row.map((cell) => `<w:tc>${paragraph(cell)}</w:tc>`).join('')}</w:tr>`).join('');
  return packageOf([
    [
      'word/document.xml',
      'wordprocessingml.document.main',
      `<w:document xmlns:w="${MAIN}/wordprocessingml/2006/main"><w:body>${paragraph(title, 'Heading1')}${paragraph(words)}<w:tbl>${table}</w:tbl></w:body></w:document>`,
    ],
  ]);
}

/**
 * Uses the title as the name of the only sheet and leaves the words out. The workbook reaches that
 * sheet through rId1 in its own relationships file.
 */
export function xlsxOf({ title, rows }: Text): Buffer {
  // Only a cell made wholly of digits becomes a number: "8" does, while "Places", "3.5" and "-2"
  // stay text. Inline strings spare the package a separate part for shared strings.
  const cell = (text: string) => (/^\d+$/.test(text) ? `<c><v>${text}</v></c>` : `<c t="inlineStr"><is><t>${text}</t></is></c>`);
  return packageOf(
    [
      [
        'xl/workbook.xml',
        'spreadsheetml.sheet.main',
        `<workbook xmlns="${MAIN}/spreadsheetml/2006/main" xmlns:r="${OFFICE}"><sheets><sheet name="${title}" sheetId="1" r:id="rId1"/></sheets></workbook>`,
      ],
      [
        'xl/worksheets/sheet1.xml',
        'spreadsheetml.worksheet',
        `<worksheet xmlns="${MAIN}/spreadsheetml/2006/main"><sheetData>${rows.map((row, index) => `<row r="${index + 1}">${row.map(cell).join('')}</row>`).join('')}</sheetData></worksheet>`,
      ],
    ],
    [['xl/_rels/workbook.xml.rels', relationships([['worksheet', 'worksheets/sheet1.xml']])]],
  );
}

/**
 * Makes one slide with the title and the words and ignores the rows. As in xlsxOf, the main part
 * finds the other one through rId1.
 */
export function pptxOf({ title, words }: Text): Buffer {
  const shape = (text: string, kind: string) =>
    `<p:sp><p:nvSpPr><p:nvPr><p:ph type="${kind}"/></p:nvPr></p:nvSpPr><p:txBody><a:p><a:r><a:t>${text}</a:t></a:r></a:p></p:txBody></p:sp>`;
  // Both parts declare all three prefixes, though the presentation has no use for a: and the slide
  // none for r:.
  const spaces = `xmlns:a="${MAIN}/drawingml/2006/main" xmlns:p="${MAIN}/presentationml/2006/main" xmlns:r="${OFFICE}"`;
  return packageOf(
    [
      [
        'ppt/presentation.xml',
        'presentationml.presentation.main',
        `<p:presentation ${spaces}><p:sldIdLst><p:sldId id="256" r:id="rId1"/></p:sldIdLst></p:presentation>`,
      ],
      [
        'ppt/slides/slide1.xml',
        'presentationml.slide',
        `<p:sld ${spaces}><p:cSld><p:spTree>${shape(title, 'title')}${shape(words, 'body')}</p:spTree></p:cSld></p:sld>`,
      ],
    ],
    [['ppt/_rels/presentation.xml.rels', relationships([['slide', 'slides/slide1.xml']])]],
  );
}

const OPEN = 'urn:oasis:names:tc:opendocument:xmlns';

/** An OpenDocument file: "text", "spreadsheet" or "presentation". */
export function openDocumentOf(kind: 'text' | 'spreadsheet' | 'presentation', { title, words, rows }: Text): Buffer {
  // Written twice below, as the mimetype entry and as the type of the root in the manifest; the
  // two must be equal.
  const type = `application/vnd.oasis.opendocument.${kind}`;
  const paragraph = (text: string) => `<text:p>${text}</text:p>`;
  // Every cell is typed as a string, so "8" stays text here, unlike in xlsxOf.
  const table = `<table:table table:name="${title}">${rows.map((row) => `<table:table-row>${row.map((cell) => `<table:table-cell office:value-type="string">${paragraph(cell)}</table:table-cell>`).join('')}</table:table-row>`).join('')}</table:table>`;
  const box = (text: string) => `<draw:frame><draw:text-box>${paragraph(text)}</draw:text-box></draw:frame>`;
  // All three bodies are built and the kind picks one. The kind also names the element around the
  // body, so the keys must stay the names that OpenDocument uses.
  const body = {
    text: `<text:h text:outline-level="1">${title}</text:h>${paragraph(words)}${table}`,
    spreadsheet: table,
    presentation: `<draw:page draw:name="1">${box(title)}${box(words)}</draw:page>`,
  }[kind];
  // The prefix and the namespace differ for drawings alone: draw: stands for the one that ends in
  // drawing:1.0.
  const spaces = ['office', 'text', 'table', 'drawing'].map((space) => `xmlns:${space === 'drawing' ? 'draw' : space}="${OPEN}:${space}:1.0"`).join(' ');
  // The mimetype has to be the first entry, because readers recognise the format by it at the
  // start of the archive.
  return zipOf([
    ['mimetype', type],
    ['content.xml', `${XML}<office:document-content ${spaces}><office:body><office:${kind}>${body}</office:${kind}></office:body></office:document-content>`],
    [
      'META-INF/manifest.xml',
      `${XML}<manifest:manifest xmlns:manifest="${OPEN}:manifest:1.0"><manifest:file-entry manifest:full-path="/" manifest:media-type="${type}"/><manifest:file-entry manifest:full-path="content.xml" manifest:media-type="text/xml"/></manifest:manifest>`,
    ],
  ]);
}

/**
 * A reader follows a chain of names: container.xml leads to book.opf, the spine there to the item
 * "one", and that item to one.xhtml. Renaming one link means renaming it at both ends. The
 * mimetype comes first for the same reason as in openDocumentOf, and the rows are left out.
 */
export function epubOf({ title, words }: Text): Buffer {
  return zipOf([
    ['mimetype', 'application/epub+zip'],
    [
      'META-INF/container.xml',
      `${XML}<container version="1.0" xmlns="urn:oasis:names:tc:opendocument:xmlns:container"><rootfiles><rootfile full-path="book.opf" media-type="application/oebps-package+xml"/></rootfiles></container>`,
    ],
    [
      'book.opf',
      `${XML}<package version="3.0" xmlns="http://www.idpf.org/2007/opf" unique-identifier="id"><metadata xmlns:dc="http://purl.org/dc/elements/1.1/"><dc:identifier id="id">workshop</dc:identifier><dc:title>${title}</dc:title><dc:language>en</dc:language></metadata><manifest><item id="one" href="one.xhtml" media-type="application/xhtml+xml"/></manifest><spine><itemref idref="one"/></spine></package>`,
    ],
    ['one.xhtml', `${XML}<html xmlns="http://www.w3.org/1999/xhtml"><head><title>${title}</title></head><body><h1>${title}</h1><p>${words}</p></body></html>`],
  ]);
}
