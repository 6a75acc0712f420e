import { decodeText, fromBase64 } from '@/foundation/codecs';

import { quotedPrintable } from './transfer-encoding';

/** Of a message, or of a part within it. Everywhere one character is one byte. */
export interface MimePart {
  headers: ReadonlyMap<string, string>;
  body: string;
}

const USED: ReadonlySet<string> = new Set([
  'from',
  'to',
  'cc',
  'date',
  'subject',
  'content-type',
  'content-disposition',
  'content-transfer-encoding',
]);

/** No head is longer; a file that has none may be. */
const LONGEST_HEAD = 1_048_576;

export function splitPart(text: string): MimePart {
  const gap = /^\r?\n|\r\n\r\n|\n\n/.exec(text);
  const end = gap ? gap.index : text.length;
  const head = text.slice(0, Math.min(end, LONGEST_HEAD)).replace(/\r?\n[ \t]+/g, ' ');
  const headers = new Map<string, string>();
  for (const [, written = '', value = ''] of head.matchAll(/^([^:\r\n]+):(.*)$/gm)) {
    const name = written.trim().toLowerCase();
    if (USED.has(name) && !headers.has(name)) headers.set(name, value.trim());
  }
  return { headers, body: gap ? text.slice(end + gap[0].length) : '' };
}

/** Bytes without a word about their encoding: mostly UTF-8. */
function decodeBare(text: string): string {
  const bytes = quotedPrintable(text);
  const decoded = decodeText(bytes);
  return decoded.includes('\ufffd') ? decodeText(bytes, 'windows-1252') : decoded;
}

/** A header as people read it. */
export const headerText = (value: string) =>
  value
    .replace(/\?=\s+(?==\?)/g, '?=')
    .replace(
      /=\?([^?]+)\?([bq])\?([^?]*)\?=|[\x80-\xff]+/gi,
      (found: string, charset?: string, encoding?: string, text = '') => {
        if (!charset) return decodeBare(found);
        const bytes = encoding?.toLowerCase() === 'b' ? fromBase64(text) : quotedPrintable(text.replaceAll('_', ' '));
        return decodeText(bytes, charset);
      },
    );

/** What a header says after its first words, such as `charset="utf-8"`. */
export function parameterOf(header: string, name: 'filename' | 'name' | 'charset' | 'boundary'): string | undefined {
  const found = new RegExp(`;\\s*${name}\\*?=\\s*(?:"([^"]*)"|([^;\\s]*))`, 'i').exec(header);
  const value = found?.[1] ?? found?.[2];
  if (!value) return undefined;
  const extended = /^[\w-]*'[^']*'(.*)$/s.exec(value)?.[1];
  if (extended === undefined) return headerText(value);
  try {
    return decodeURIComponent(extended);
  } catch {
    return extended;
  }
}

/** The parts between the lines that hold the boundary and nothing else. What stands before the first is for old programs. */
export function* partsBetween(body: string, boundary: string): Generator<MimePart, void> {
  const mark = `--${boundary}`;
  const lineEnd = /(--)?[ \t]*(?:\r?\n|$)/y;
  let start = -1;
  for (let at = body.indexOf(mark); at >= 0; at = body.indexOf(mark, at + mark.length)) {
    if (at > 0 && body.charAt(at - 1) !== '\n') continue;
    lineEnd.lastIndex = at + mark.length;
    const end = lineEnd.exec(body);
    if (!end) continue;
    if (start >= 0) yield splitPart(body.slice(start, at));
    if (end[1]) return;
    start = lineEnd.lastIndex;
  }
  if (start >= 0) yield splitPart(body.slice(start));
}
