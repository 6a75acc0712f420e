import { decodeDosName, decodeText, decodeUnnamed, u16, u32, u64 } from '@/foundation/codecs';
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import { cleanZipPath } from './zip-path';

export interface ZipEntry {
  path: string;
  /** Unpacked, in bytes, as the archive says. */
  size: number;
  packedSize: number;
  directory: boolean;
  /** It can't be read without a password. */
  locked: boolean;
  /** In milliseconds since 1970. */
  modified?: number;
  /** How it is packed: 0 not at all, 8 deflated. */
  method: number;
  /** Where its own header begins. */
  offset: number;
}

const END = { signature: 0x06054b50, length: 22, longestComment: 0xffff };
const LOCATOR = { signature: 0x07064b50, length: 20 };
const END_64 = { signature: 0x06064b50, length: 56 };
const HEADER = { signature: 0x02014b50, length: 46 };
/** Stands in a field whose value is too large for it. */
const ELSEWHERE = 0xffffffff;

const isAt = (bytes: Uint8Array, at: number, { signature, length }: { signature: number; length: number }) =>
  at >= 0 && at + length <= bytes.length && u32(bytes, at) === signature;

/** Where the directory begins and how many members it claims. */
function findDirectory(bytes: Uint8Array): { start: number; count: number } {
  const last = bytes.length - END.length;
  let end = last;
  while (end >= 0 && end >= last - END.longestComment && !isAt(bytes, end, END)) end--;
  if (end < 0 || end < last - END.longestComment) throw new FileProblem('damaged', 'Not a ZIP archive.');
  const locator = end - LOCATOR.length;
  if (isAt(bytes, locator, LOCATOR)) {
    const at = u64(bytes, locator + 8);
    if (isAt(bytes, at, END_64)) return { start: u64(bytes, at + 48), count: u64(bytes, at + 32) };
  }
  return { start: u32(bytes, end + 16), count: u16(bytes, end + 10) };
}

/** Older programs write names in the letters of their country. */
const nameOf = (bytes: Uint8Array, isUtf8: boolean) =>
  cleanZipPath(isUtf8 ? decodeText(bytes) : decodeUnnamed(bytes, decodeDosName));

function momentOf(date: number, time: number): number | undefined {
  if (date === 0) return undefined;
  return Date.UTC(1980 + (date >> 9), ((date >> 5) & 15) - 1, date & 31, time >> 11, (time >> 5) & 63, (time & 31) * 2);
}

/** Large archives keep these three behind the name when their own fields are too small. */
function largeValues(bytes: Uint8Array, start: number, end: number, values: number[]): number[] {
  for (let at = start; at + 4 <= end; at += 4 + u16(bytes, at + 2)) {
    if (u16(bytes, at) !== 1) continue;
    const stop = Math.min(end, at + 4 + u16(bytes, at + 2));
    let next = at + 4;
    return values.map((value) => {
      if (value !== ELSEWHERE || next + 8 > stop) return value;
      next += 8;
      return u64(bytes, next - 8);
    });
  }
  return values;
}

function entryAt(bytes: Uint8Array, at: number): ZipEntry {
  const flags = u16(bytes, at + 8);
  const name = at + HEADER.length;
  const extra = name + u16(bytes, at + 28);
  const end = Math.min(bytes.length, extra + u16(bytes, at + 30));
  const path = nameOf(bytes.subarray(name, extra), (flags & 0x800) !== 0);
  const [size, packedSize, offset] = largeValues(bytes, extra, end, [
    u32(bytes, at + 24),
    u32(bytes, at + 20),
    u32(bytes, at + 42),
  ]) as [number, number, number];
  return {
    path,
    size,
    packedSize,
    directory: path.endsWith('/'),
    locked: (flags & 1) !== 0,
    modified: momentOf(u16(bytes, at + 14), u16(bytes, at + 12)),
    method: u16(bytes, at + 10),
    offset,
  };
}

/** What an archive says that it holds, at most so many members, and how many there are in all. */
export function readZipDirectory(
  bytes: Uint8Array,
  most: number = LIMITS.archiveEntries,
): { entries: ZipEntry[]; total: number } {
  const { start, count } = findDirectory(bytes);
  const entries: ZipEntry[] = [];
  let walked = 0;
  for (let at = start; isAt(bytes, at, HEADER); walked++) {
    if (entries.length < most) entries.push(entryAt(bytes, at));
    at += HEADER.length + u16(bytes, at + 28) + u16(bytes, at + 30) + u16(bytes, at + 32);
  }
  return { entries, total: Math.max(count, walked) };
}
