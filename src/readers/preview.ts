import { toBase64 } from '@/foundation/codecs';
import { describeFile, type FileDescription } from '@/foundation/file-kinds/describe-file';
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';
import { extensionOf } from '@/foundation/file-kinds/paths';
import type { FileKind } from '@/foundation/file-kinds/table';
import type { Scheme } from '@/foundation/theme/palettes';
import type { HtmlAsset } from '@/message/html-assets';
import { inlineAssets } from '@/message/inline-assets';
import { randomId } from '@/platform/random-id';

import { fenced, rowsMarkdown } from './block-markdown';
import type { Words } from './content-markdown';
import { rowsOfText } from './delimited';
import { fetchBytes, fetchText, WHOLE_BYTES, type StoredFile } from './fetch-file';
import { indentJson } from './indent-json';
import { withoutRemotePictures } from './remote-pictures';
import { pageTitle, sandboxedPage } from './sandboxed-page';

export interface ReadableFile extends StoredFile {
  name: string;
  /** The media type. */
  type: string;
  /** The line to show, counted from 1. */
  line?: number;
  /** What a page reads from its own folder. */
  assets?: readonly HtmlAsset[];
}

interface Options {
  theme?: Scheme;
  /** What lies over the lower edge of where a page is shown, in points. */
  bottom?: number;
  /** PDFs can be drawn from their address. */
  drawsPdf?: boolean;
}

export type FileView =
  | ({ view: 'prose' } & Words)
  /** What the page says to the app begins with the key. */
  | { view: 'frame'; title: string; page: string; key: string }
  | { view: 'address'; url: string }
  | { view: 'picture'; url: string };

/** Bytes of a text, and characters of a long page's source. */
const TEXT_BYTES = 163_840;
/** A header and a hundred rows. */
const TABLE_ROWS = 101;
const LINES = 240;
const LINES_ABOVE = 4;

const HAS_LINES: ReadonlySet<FileKind | null> = new Set(['code', 'json', 'markdown', 'table']);

const prose = (markdown: string, clipped: boolean): FileView => ({ view: 'prose', markdown, clipped });

/** Reads as much of a file as a phone shows of it. Refuses what can't be shown with a `FileProblem`. */
export async function readForPhone(file: ReadableFile, signal: AbortSignal, options: Options = {}): Promise<FileView> {
  const description = describeFile(file);
  const { kind, format, language = '' } = description;
  if (file.line && HAS_LINES.has(kind)) return readLines(file, file.line, language, signal);
  switch (kind) {
    case 'markdown':
    case 'code':
    case 'json':
    case 'table': {
      const { text, truncated } = await fetchText(file, TEXT_BYTES, signal);
      return showText(text, truncated, file.name, description);
    }
    case 'html':
      return readPage(file, signal, options);
    case 'video':
    case 'audio':
      return { view: 'address', url: file.url };
    case 'pdf':
      if (!options.drawsPdf) throw new FileProblem('unsupported');
      return { view: 'address', url: file.url };
    case 'picture':
      if (format === 'psd') throw new FileProblem('unsupported');
      return { view: 'picture', url: file.url };
    case 'image':
      return { view: 'picture', url: file.url };
    case 'svg':
      return { view: 'picture', url: await drawingAddress(file, signal) };
    case 'parsed':
      return readStructured(file, description, signal);
    default:
      throw new FileProblem('unsupported');
  }
}

/** A sent drawing is stored as the text that it is written in, and no browser draws what comes as a text. */
async function drawingAddress(file: ReadableFile, signal: AbortSignal): Promise<string> {
  const { bytes, truncated } = await fetchBytes(file, LIMITS.fileBytes.phone, signal);
  if (truncated) throw new FileProblem('too-large');
  return `data:image/svg+xml;base64,${toBase64(bytes)}`;
}

function showText(text: string, truncated: boolean, name: string, { kind, language = '' }: FileDescription): FileView {
  switch (kind) {
    case 'markdown':
      return prose(withoutRemotePictures(text), truncated);
    case 'json':
      return prose(fenced(language === 'json' && !truncated ? indentJson(text) : text, 'json'), truncated);
    case 'table': {
      const rows = rowsOfText(text, extensionOf(name) === 'tsv', TABLE_ROWS + 1);
      if (rows.length === 0) throw new FileProblem('empty');
      return prose(rowsMarkdown(rows.slice(0, TABLE_ROWS)), truncated || rows.length > TABLE_ROWS);
    }
    default:
      return prose(fenced(text, language), truncated);
  }
}

/** The lines around the one that was asked for, with their numbers. */
async function readLines(file: ReadableFile, line: number, language: string, signal: AbortSignal): Promise<FileView> {
  const { text, truncated } = await fetchText(file, WHOLE_BYTES, signal);
  const lines = text.split('\n');
  if (line > lines.length) {
    // The file has been shortened since somebody spoke of that line.
    return truncated ? prose(`Line ${line} is outside this preview.`, true) : readForPhone({ ...file, line: undefined }, signal);
  }
  const first = Math.max(0, line - 1 - LINES_ABOVE);
  const shown = lines
    .slice(first, first + LINES)
    .map((words, index) => `${first + index + 1 === line ? '› ' : '  '}${first + index + 1}  ${words}`);
  return prose(fenced(shown.join('\n'), language), truncated || first + LINES < lines.length);
}

async function readPage(file: ReadableFile, signal: AbortSignal, { theme, bottom }: Options): Promise<FileView> {
  const { text, truncated } = await fetchText(file, WHOLE_BYTES, signal);
  if (truncated) return prose(fenced(text.slice(0, TEXT_BYTES), 'html'), true);
  const page = await inlineAssets(text, file.assets ?? [], signal);
  const key = randomId();
  return { view: 'frame', title: pageTitle(text, file.name), page: sandboxedPage(page, { key, theme, bottom }), key };
}

async function readStructured(file: ReadableFile, { format }: FileDescription, signal: AbortSignal): Promise<FileView> {
  if (!format) throw new FileProblem('unsupported');
  if (format === 'diff') {
    const { text, truncated } = await fetchText(file, TEXT_BYTES, signal);
    return prose(fenced(text, 'diff'), truncated);
  }
  if (file.size > LIMITS.fileBytes.phone) throw new FileProblem('too-large');
  const { bytes, truncated } = await fetchBytes(file, LIMITS.fileBytes.phone, signal);
  if (truncated) throw new FileProblem('too-large');
  const [{ readFile }, { contentMarkdown }] = await Promise.all([import('./formats'), import('./content-markdown')]);
  return { view: 'prose', ...contentMarkdown(await readFile(format, bytes, file.name)) };
}
