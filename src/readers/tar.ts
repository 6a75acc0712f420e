import { decodeText } from '@/foundation/codecs';
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import { gunzipCapped } from './gunzip';

interface TarEntry {
  path: string;
  size: number;
  directory: boolean;
  /** In milliseconds since 1970. */
  modified?: number;
  /** Where its data begin. */
  offset: number;
  /** Of a file with holes, the parts that the archive holds, one after the other. All else in it is zero. */
  parts?: readonly Part[];
}

interface Part {
  start: number;
  length: number;
}

export interface TarListing {
  entries: TarEntry[];
  /** Of files and directories, also those beyond the listing. */
  total: number;
}

const BLOCK = 512;
const CHECKSUM = { start: 148, end: 156 };
/** No path is longer. */
const LONGEST_NAME = 65_536;

const SPARSE = 'S';
const FILES = new Set(['0', '\0', '7', SPARSE]);
const DIRECTORY = '5';

function textAt(bytes: Uint8Array, start: number, length: number): string {
  const field = bytes.subarray(start, start + length);
  const end = field.indexOf(0);
  return decodeText(end < 0 ? field : field.subarray(0, end));
}

/** In octal digits, or in bytes when the first says so. */
function numberAt(bytes: Uint8Array, start: number, length: number): number {
  if (bytes[start]! >= 0x80) return bytes.subarray(start + 1, start + length).reduce((sum, byte) => sum * 256 + byte, 0);
  return Math.max(0, parseInt(textAt(bytes, start, length).trim(), 8) || 0);
}

function isHeader(block: Uint8Array): boolean {
  let sum = 0;
  for (let at = 0; at < BLOCK; at++) sum += at >= CHECKSUM.start && at < CHECKSUM.end ? 0x20 : block[at]!;
  return sum === numberAt(block, CHECKSUM.start, CHECKSUM.end - CHECKSUM.start);
}

/** The parts of a file with holes, whose list may go on in blocks of its own before the data. */
function readParts(bytes: Uint8Array, header: number) {
  const parts: Part[] = [];
  const take = (start: number, most: number) => {
    for (let at = start; at < start + most * 24 && bytes[at] !== 0; at += 24) {
      parts.push({ start: numberAt(bytes, at, 12), length: numberAt(bytes, at + 12, 12) });
    }
  };
  take(header + 386, 4);
  let offset = header + BLOCK;
  for (let more = bytes[header + 482]; more && offset + BLOCK <= bytes.length; offset += BLOCK) {
    take(offset, 21);
    more = bytes[offset + 504];
  }
  return { parts, offset, size: numberAt(bytes, header + 483, 12) };
}

/** Whether a file without a telling name is one. */
export const isTar = (bytes: Uint8Array) => bytes.length > 262 && textAt(bytes, 257, 5) === 'ustar';

export function* readTar(bytes: Uint8Array, most: number = LIMITS.archiveEntries): Generator<void, TarListing> {
  const entries: TarEntry[] = [];
  let total = 0;
  let longName = '';
  for (let at = 0; at + BLOCK <= bytes.length; yield) {
    const header = bytes.subarray(at, at + BLOCK);
    if (header.every((byte) => byte === 0)) break;
    if (!isHeader(header)) {
      if (at === 0) throw new FileProblem('damaged', 'Not a tar archive.');
      // There is more, which can't be read.
      total++;
      break;
    }
    const kind = String.fromCharCode(header[156]!);
    const sparse = kind === SPARSE ? readParts(bytes, at) : undefined;
    const packed = numberAt(header, 124, 12);
    const size = sparse?.size ?? packed;
    const offset = sparse?.offset ?? at + BLOCK;
    at = offset + Math.ceil(packed / BLOCK) * BLOCK;
    if (kind === 'g') continue;
    if (kind === 'L' || kind === 'x') {
      const text = decodeText(bytes.subarray(offset, offset + Math.min(size, LONGEST_NAME)));
      longName = kind === 'L' ? text.replace(/\0+$/, '') : (/^\d+ path=(.*)$/m.exec(text)?.[1] ?? longName);
      continue;
    }
    const [prefix, name] = [textAt(header, 345, 155), textAt(header, 0, 100)];
    const path = (longName || (prefix ? `${prefix}/${name}` : name)).replace(/^\/+/, '');
    longName = '';
    if (path === '' || (kind !== DIRECTORY && !FILES.has(kind))) continue;
    total++;
    if (entries.length >= most) continue;
    const directory = kind === DIRECTORY || path.endsWith('/');
    const modified = numberAt(header, 136, 12) * 1000 || undefined;
    entries.push({ path, size: kind === DIRECTORY ? 0 : size, directory, modified, offset, parts: sparse?.parts });
  }
  return { entries, total };
}

export function* listTar(bytes: Uint8Array, gzipped: boolean): Generator<void, TarListing & { clipped: boolean }> {
  const unpacked = gzipped ? yield* gunzipCapped(bytes) : { bytes, clipped: false };
  return { ...(yield* readTar(unpacked.bytes)), clipped: unpacked.clipped };
}

export function* readTarMember(
  bytes: Uint8Array,
  gzipped: boolean,
  path: string,
  most: number = LIMITS.entryBytes,
): Generator<void, Uint8Array> {
  const unpacked = gzipped ? (yield* gunzipCapped(bytes)).bytes : bytes;
  const { entries } = yield* readTar(unpacked, Infinity);
  const member = entries.find((entry) => entry.path === path);
  if (!member || member.directory) throw new FileProblem('damaged', "That file isn't in the archive.");
  if (member.size > most) throw new FileProblem('too-large');
  const parts = member.parts ?? [{ start: 0, length: member.size }];
  const end = parts.reduce((sum, { length }) => sum + length, member.offset);
  if (end > unpacked.length) throw new FileProblem(gzipped ? 'too-large' : 'damaged');
  if (!member.parts) return unpacked.slice(member.offset, end);
  const whole = new Uint8Array(member.size);
  let from = member.offset;
  for (const { start, length } of parts) {
    if (start + length > whole.length) throw new FileProblem('damaged');
    whole.set(unpacked.subarray(from, from + length), start);
    from += length;
  }
  return whole;
}
