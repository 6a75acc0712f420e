/*
 * Turns the JSON of a notebook into the content of a page. `notebookPage` parses the text, settles
 * the language and the list of cells, and has the page gather what `addCells` puts on it: the
 * source of each cell, followed for code by its outputs. Work is split up by generators that yield
 * between cells and outputs and pass on the pauses of picture decoding, so `readInTime` can run it
 * in steps. Both loops stop once the page is clipped.
 */
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';
import { terminalText } from '@/foundation/terminal-text';

import { fenced, heading } from './block-markdown';
import type { PageContent } from './contents';
import { escapeText } from './inline-markdown';
import { Page } from './page';
import { readInTime } from './read-in-time';
import { withoutRemotePictures } from './remote-pictures';
import { transferred } from './transfer-encoding';

type Fields = Readonly<Record<string, unknown>>;

const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null && !Array.isArray(value);
/**
 * JSON may hold anything anywhere, so a value of the wrong shape counts as empty here and in the
 * two helpers below.
 */
const fieldsOf = (value: unknown): Fields => (isFields(value) ? value : {});
const listOf = (value: unknown): Fields[] => (Array.isArray(value) ? value.filter(isFields) : []);

/** Texts are often kept as lists of their lines. */
function textOf(value: unknown): string {
  // Lines in a list bring their own line breaks, so they are joined with nothing between: ["a\n",
  // "b"] gives "a\nb".
  if (typeof value === 'string') return value;
  return Array.isArray(value) ? value.filter((line) => typeof line === 'string').join('') : '';
}

/**
 * Counted in characters for each output, after `terminalText` has been through it.
 */
const MOST_OUTPUT = 20_000;

function cleaned(output: string): string {
  const text = terminalText(output);
  return text.length > MOST_OUTPUT ? `${text.slice(0, MOST_OUTPUT)}\n…` : text;
}

/**
 * Blank text gives nothing rather than an empty fence.
 */
const words = (output: string) => (output.trim() ? fenced(output, 'text') : '');

/** Markdown that no page holds is not worth a look at its pictures. */
const ownPictures = (markdown: string) => (markdown.length > LIMITS.pageText ? markdown : withoutRemotePictures(markdown));

/**
 * In order of preference: the first that gives a picture is shown.
 */
const PICTURES = [
  ['image/png', 'output.png'],
  ['image/jpeg', 'output.jpg'],
  ['image/gif', 'output.gif'],
  ['image/webp', 'output.webp'],
] as const;

/**
 * Gives an empty string for what can't be shown, which callers take as no picture. The length is
 * checked before the costly decoding, with room for line breaks: a limit of 300 bytes needs 400
 * characters, and up to 450 pass.
 */
function* pictureOf(page: Page, content: string, name: string, alt: string): Generator<void, string> {
  // Four characters make three bytes.
  if (!content || !page.takesPicture(name) || content.length > LIMITS.pictureBytes * 1.5) return '';
  return page.picture(yield* transferred(content, 'base64'), name, alt);
}

function* outputBlock(page: Page, output: Fields): Generator<void, string> {
  if (output.output_type === 'stream') return words(cleaned(textOf(output.text)));
  if (output.output_type === 'error') {
    const { traceback, ename, evalue } = output;
    const lines = Array.isArray(traceback) ? traceback.filter((line) => typeof line === 'string') : [];
    return fenced(cleaned(Array.isArray(traceback) ? lines.join('\n') : `${textOf(ename)}: ${textOf(evalue)}`), 'text');
  }
  // Some outputs hold their types directly, under short names such as `png` and `text`.
  const data = isFields(output.data) ? output.data : output;
  for (const [type, name] of PICTURES) {
    const content = data[type] ?? (type === 'image/png' ? data.png : undefined);
    const picture = yield* pictureOf(page, textOf(content), name, 'Output');
    // A picture that came out empty lets the next type have its turn, and in the end the text.
    if (picture) return picture;
  }
  if (data['text/markdown'] !== undefined) return ownPictures(textOf(data['text/markdown']));
  if (data['text/latex'] !== undefined) return fenced(textOf(data['text/latex']), 'latex');
  return words(cleaned(textOf(data['text/plain'] ?? data.text)));
}

/**
 * In `![plot](attachment:a.png)` the label is "plot" and the name "a.png". A label can't contain
 * another `![`, so a stray one earlier in the text is not taken for the start.
 */
const ATTACHED = /!\[((?:(?!!\[)[^\]])*)\]\(attachment:([^)\s]+)\)/g;

/** Pictures that the cell itself holds stand where it refers to them. */
function* withAttachments(page: Page, source: string, attachments: Fields): Generator<void, string> {
  let written = '';
  let end = 0;
  for (const { 0: found, 1: alt = '', 2: name = '', index } of source.matchAll(ATTACHED)) {
    // The name comes from the text, so one like "constructor" must not find what every object
    // inherits.
    const forms = Object.hasOwn(attachments, name) ? fieldsOf(attachments[name]) : {};
    const [type, content] = Object.entries(forms).find(([type]) => type.startsWith('image/')) ?? [];
    // "image/svg+xml" gives "svg". Without an image the content is empty too, so `pictureOf`
    // returns before the name matters and the reference vanishes.
    const extension = type === 'image/jpeg' ? 'jpg' : type?.slice('image/'.length).replace('+xml', '');
    written += source.slice(end, index) + (yield* pictureOf(page, textOf(content), `attachment.${extension}`, alt));
    end = index + found.length;
  }
  return written + source.slice(end);
}

function* addCell(page: Page, cell: Fields, language: string): Generator<void, void> {
  const source = textOf(cell.source ?? cell.input);
  switch (cell.cell_type) {
    case 'markdown':
      page.add(ownPictures(yield* withAttachments(page, source, fieldsOf(cell.attachments))));
      break;
    case 'heading':
      // A level that is missing, zero, negative or no number becomes 1, and 2.7 becomes 2.
      page.add(heading(Math.max(1, Math.trunc(Number(cell.level)) || 1), escapeText(source)));
      break;
    case 'code':
      // Outputs are shown even when the source is blank.
      if (source.trim()) page.add(fenced(source, language));
      for (const output of listOf(cell.outputs)) {
        if (page.clipped) return;
        page.add(yield* outputBlock(page, output));
        yield;
      }
      break;
    default:
      page.add(words(source));
  }
}

function parse(text: string): Fields {
  try {
    // Other files are not worth the time that reading them takes.
    const notebook: unknown = text.trimStart().startsWith('{') && JSON.parse(text);
    // Text that doesn't start with a brace gives false here and ends in the same problem as broken
    // JSON.
    if (isFields(notebook)) return notebook;
  } catch {
    // Told below.
  }
  throw new FileProblem('damaged', 'Not a notebook.');
}

function* addCells(page: Page, cells: readonly Fields[], language: string): Generator<void, void> {
  for (const cell of cells) {
    if (page.clipped) return;
    yield* addCell(page, cell, language);
    yield;
  }
}

function* notebookPage(text: string): Generator<void, PageContent> {
  const { cells, worksheets, metadata } = parse(text);
  const { language_info: info, kernelspec: kernel } = fieldsOf(metadata);
  const name = textOf(fieldsOf(info).name) || textOf(fieldsOf(kernel).language) || 'python';
  // Keeps signs that could upset the opening line of a fence out of it; "c++" and "c#" stay whole.
  const language = name.replace(/[^\w+#-]/g, '');
  const page = new Page();
  // A list of cells at the top wins, even an empty one; otherwise the cells of all worksheets
  // follow each other.
  const all = Array.isArray(cells) ? listOf(cells) : listOf(worksheets).flatMap((sheet) => listOf(sheet.cells));
  yield* page.gather(addCells(page, all, language));
  return page.content();
}

export const readNotebook = (text: string): Promise<PageContent> => readInTime(notebookPage(text));
