import { fenceAfter } from '@/foundation/fences';
import { forgetOnSignOut } from '@/foundation/forget-user';

import { beginsWith } from './begins-with';

/** A file on the user's computer, by its absolute path. */
export interface LocalFile {
  path: string;
  line?: number;
}

export const basename = (path: string) => path.slice(Math.max(path.lastIndexOf('/'), path.lastIndexOf('\\')) + 1);

/** The same for every way to write one path. */
export const pathKey = (path: string) =>
  path.replaceAll('\\', '/').replace(/^[a-z](?=:)/, (drive) => drive.toUpperCase());

const DRIVE = /^[a-z]:[/\\]/i;

function decoded(text: string): string | undefined {
  try {
    return decodeURIComponent(text);
  } catch {
    return undefined;
  }
}

function isLocalPath(path: string): boolean {
  const onDrive = DRIVE.test(path);
  if (!onDrive && !/^\/(?![/\\])/.test(path)) return false;
  if (path.length > 1000 || /[/\\]$/.test(path)) return false;
  // Also refuses a path that was encoded twice.
  if (/%[\da-f]{2}|[\u0000-\u001f\u007f?#*]/i.test(path)) return false;
  if (path.includes(':', onDrive ? 2 : 0) || (!onDrive && path.includes('\\'))) return false;
  return path.split(/[/\\]/).every((part) => part !== '.' && part !== '..' && !(onDrive && /[. ]$/.test(part)));
}

/** Reads a link target, or the text of a code span, as a file. */
export function localFile(candidate: string): LocalFile | undefined {
  if (candidate.length > 1100) return undefined;
  const text = candidate.trim().replace(/^<(.*)>$/s, '$1');
  const address = text.replace(/^file:\/\/(?:localhost(?=\/)|(?=\/|[a-z]:[/\\]))/i, '');
  const whole = /^file:/i.test(address) ? undefined : decoded(address)?.replace(/^\/(?=[a-z]:[/\\])/i, '');
  if (whole === undefined) return undefined;

  const suffix = /(?::|#L)([1-9]\d{0,7})(?::\d+|[-–]L?\d+)?$/.exec(whole);
  const path = suffix ? whole.slice(0, suffix.index) : whole;
  if (!isLocalPath(path)) return undefined;
  return suffix ? { path, line: Number(suffix[1]) } : { path };
}

/** Tells a file from a command such as "/help". */
export const isFileName = (path: string) => /^.[^]*[/\\]/.test(path) || /\.[\w+-]+$/.test(path);

/** Marks of Chinese, Japanese and Arabic sentences, which take no blank after a path. */
export const SENTENCE_MARKS = '，。、；：！？｡､،؛؟۔';

/** Letters of scripts without capitals, and their brackets. Names hold them too, but behind an extension the sentence goes on. */
const MAYBE_NAME = '\\p{Lo}（）《》〈〉「」『』【】〔〕“”';

/** What a bare path goes on with. */
export const PATH_GOES_ON = `(?:[^\\s<>"'\`[\\]${SENTENCE_MARKS}${MAYBE_NAME}]|(?<!\\.[a-z][\\w+-]*(?::\\d+)?)[${MAYBE_NAME}])`;

const CANDIDATE = new RegExp(
  `(?<![^\\s("'“‘（《「『【${SENTENCE_MARKS}])(?:file:\\/\\/(?:(?:localhost)?\\/|[a-z]:[/\\\\])|[a-z]:[/\\\\]|\\/(?!\\/))${PATH_GOES_ON}+`,
  'giu',
);

/** The rest of a sentence, right behind a folder: "/data/raw目录". */
const SENTENCE_BEHIND = new RegExp(`(?<=[/\\\\][\\w.-]+)[${MAYBE_NAME}][^/\\\\]*$`, 'u');

const SPACED_PATH = new RegExp(
  `^[^<>\\r\\n"'\`[\\],;!?${SENTENCE_MARKS}]{1,1000}?\\.[\\w+-]+(?::\\d+)?(?=$|[\\s,;!)’”"'${SENTENCE_MARKS}${MAYBE_NAME}]|\\.(?![\\w+-]))`,
  'u',
);

/**
 * The path that begins at `start`, with blanks in it when its words lead up to a file's extension. Words
 * in lower case are rather the rest of the sentence, as in "copy /data/raw to src/app.go", and so is another
 * script: "把 /data/raw 复制到report.pdf".
 */
function spacedPath(text: string, start: number): string | undefined {
  const path = SPACED_PATH.exec(text.slice(start, start + 1100))?.[0];
  if (!path || /\||\s(?:[a-z]:[/\\]|https?:|\/)|[!-~]\s\p{Lo}/iu.test(path)) return undefined;
  return (path.match(/\s[\p{Ll}\p{Lo}]/gu)?.length ?? 0) > 1 ? undefined : path;
}

/** Cuts plain text into its words and the files that they name by bare paths. */
function pathParts(text: string): (string | LocalFile)[] {
  const parts: (string | LocalFile)[] = [];
  let end = 0;
  for (const { 0: candidate, index } of text.matchAll(CANDIDATE)) {
    if (index < end) continue;
    const bare = candidate.replace(/(?<![.,;!)’”…])[.,;!)’”…]+$/, '');
    const path = /\.[\w+-]+(?::\d+)?$/.test(bare) ? bare : (spacedPath(text, index) ?? bare.replace(SENTENCE_BEHIND, ''));
    const file = localFile(path);
    if (!file || !isFileName(file.path)) continue;
    if (index > end) parts.push(text.slice(end, index));
    parts.push(file);
    end = index + path.length;
  }
  if (end < text.length) parts.push(text.slice(end));
  return parts;
}

/** A file's name within `room` characters; a long one loses its middle. */
export function chipLabel({ path, line }: LocalFile, room = 30): string {
  const suffix = line === undefined ? '' : `:${line}`;
  const name = Array.from(basename(path));
  const nameRoom = Math.max(9, room - suffix.length);
  if (name.length <= nameRoom) return name.join('') + suffix;
  const tail = Math.min(10, Math.floor(nameRoom / 2));
  return `${name.slice(0, nameRoom - tail - 1).join('')}…${name.slice(-tail).join('')}${suffix}`;
}

/** What follows a chip, without the page mark that replies like to set after a file: the chip has an icon. */
export function afterFileTag(text: string): string {
  const mark = /^[ \t]*\u{1F4C4}\uFE0F?[ \t]*/u.exec(text);
  if (!mark) return text;
  const rest = text.slice(mark[0].length);
  return /^(?:$|[\n.,!?;:)}\]])/.test(rest) ? rest : ` ${rest}`;
}

const CONSTRUCT = /!?\[[^[\]\n]*\]\((<[^>\n]+>|(?:[^()\n]|\([^()\n]*\)){1,1100})\)|(?<!`)(`+)(?!`)(.+?)(?<!`)\2(?!`)/g;

interface FileMentions {
  markdown: string;
  /** The files by the targets of the links that stand for them in `markdown`. */
  files: Map<string, LocalFile>;
}

function markLine(line: string, { files, room }: { files: FileMentions['files']; room: number }): string {
  if (!/[/\\%]/.test(line)) return line;
  const chip = (file: LocalFile) => {
    const anchor = `#korvu-local-${files.size}`;
    files.set(anchor, file);
    return `[${chipLabel(file, room).replace(/[\\[\]*_`]/g, '\\$&')}](${anchor})`;
  };
  const withChips = (text: string) =>
    pathParts(text)
      .map((part) => (typeof part === 'string' ? part : chip(part)))
      .join('');

  let marked = '';
  let end = 0;
  for (const { 0: construct, 1: target, 3: code, index } of line.matchAll(CONSTRUCT)) {
    const file = localFile(target ?? code ?? '');
    marked += withChips(line.slice(end, index));
    marked += file && (target || isFileName(file.path)) ? chip(file) : construct;
    end = index + construct.length;
  }
  return marked + withChips(line.slice(end));
}

/** What stands before a fence in lists and quotes. */
const FENCE_PLACE = /^[ \t>]*(?:(?:[-*+]|\d{1,9}[.)])[ \t]+)*(?=`{3}|~{3})/;

/** What the complete lines of the latest text gave: a reply that grows has only its new lines read. */
const NOTHING = { text: '', room: 0, markdown: '', files: new Map<string, LocalFile>(), fence: '' };
let known = NOTHING;

forgetOnSignOut('file mentions of the latest text', () => (known = NOTHING));

/** Turns every mention of a file on the user's computer into a link that prose draws as a chip. */
export function fileMentions(text: string, room = 30): FileMentions {
  const grows = room === known.room && beginsWith(text, known.text);
  const files = new Map(grows ? known.files : null);
  let { markdown, fence } = grows ? known : { markdown: '', fence: '' };
  let start = grows ? known.text.length : 0;

  for (let end = text.indexOf('\n', start) + 1; end > 0; end = text.indexOf('\n', start) + 1) {
    const line = text.slice(start, end);
    const open = fence;
    fence = fenceAfter(line.replace(FENCE_PLACE, '').trimEnd(), open);
    markdown += open || fence ? line : markLine(line, { files, room });
    start = end;
  }
  known = { text: text.slice(0, start), room, markdown, files: new Map(files), fence };

  const rest = text.slice(start);
  return { markdown: markdown + (fence ? rest : markLine(rest, { files, room })), files };
}
