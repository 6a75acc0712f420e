import { decodeUnnamed } from '@/foundation/codecs';
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';
import { compact } from '@/foundation/readers';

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
  return decodeUnnamed(end < 0 ? field : field.subarray(0, end));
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

/** What the extended header before a member says of it. */
interface Extended {
  path?: string;
  /** Of a file with holes: its size, and the beginnings and lengths of its parts by turns unless they stand before the data. */
  size?: number;
  map?: number[];
}

function readExtended(text: string): Extended {
  const records = Array.from(text.matchAll(/^\d+ ([\w.]+)=(.*)$/gm), ([, key, value]) => [key!, value!] as const);
  const { path, ...sparse } = Object.fromEntries(records);
  const size = sparse['GNU.sparse.realsize'] ?? sparse['GNU.sparse.size'];
  if (size === undefined) return { path };
  const listed = records.flatMap(([key, value]) => (/^GNU\.sparse\.(?:offset|numbytes)$/.test(key) ? value : []));
  const map = sparse['GNU.sparse.major'] === '1' ? undefined : (sparse['GNU.sparse.map']?.split(',') ?? listed).map(Number);
  return { path: sparse['GNU.sparse.name'] ?? path, size: Number(size) || 0, map };
}

/** The numbers that stand before the data of a file with holes, a line each. The first says how many pairs follow. */
function readMap(bytes: Uint8Array, start: number, end: number) {
  let at = start;
  const next = () => {
    let number = 0;
    for (; at < end && bytes[at] !== 0x0a; at++) number = number * 10 + bytes[at]! - 0x30;
    at++;
    return number;
  };
  const map: number[] = [];
  for (let left = next(); left > 0 && at < end; left--) map.push(next(), next());
  return { map, offset: start + Math.ceil((at - start) / BLOCK) * BLOCK };
}

/** The parts of a file with holes that an extended header tells of. */
function partsOf({ size, map }: Extended, bytes: Uint8Array, start: number, packed: number) {
  if (size === undefined) return undefined;
  const found = map ? { map, offset: start } : readMap(bytes, start, Math.min(start + packed, bytes.length));
  const parts: Part[] = [];
  for (let at = 0; at + 1 < found.map.length; at += 2) parts.push({ start: found.map[at]!, length: found.map[at + 1]! });
  return { parts, offset: found.offset, size };
}

/** Whether a file without a telling name is one. */
export const isTar = (bytes: Uint8Array) => bytes.length > 262 && textAt(bytes, 257, 5) === 'ustar';

export function* readTar(bytes: Uint8Array, most: number = LIMITS.archiveEntries): Generator<void, TarListing> {
  const entries: TarEntry[] = [];
  let total = 0;
  /** Said before the member that it is about. */
  let extended: Extended = {};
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
    const packed = numberAt(header, 124, 12);
    const old = kind === SPARSE ? readParts(bytes, at) : undefined;
    const start = old?.offset ?? at + BLOCK;
    at = start + Math.ceil(packed / BLOCK) * BLOCK;
    if (kind === 'g') continue;
    if (kind === 'L' || kind === 'x') {
      const text = decodeUnnamed(bytes.subarray(start, start + Math.min(packed, LONGEST_NAME)));
      extended = { ...extended, ...(kind === 'L' ? { path: text.replace(/(?<!\0)\0+$/, '') } : compact(readExtended(text))) };
      continue;
    }
    const { path: longName, ...about } = extended;
    extended = {};
    const [prefix, name] = [textAt(header, 345, 155), textAt(header, 0, 100)];
    const path = (longName || (prefix ? `${prefix}/${name}` : name)).replace(/^\/+/, '');
    if (path === '' || (kind !== DIRECTORY && !FILES.has(kind))) continue;
    total++;
    if (entries.length >= most) continue;
    const directory = kind === DIRECTORY || path.endsWith('/');
    const modified = numberAt(header, 136, 12) * 1000 || undefined;
    const { size, offset, parts } = old ?? partsOf(about, bytes, start, packed) ?? { size: packed, offset: start };
    entries.push({ path, size: kind === DIRECTORY ? 0 : size, directory, modified, offset, parts });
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
