import { decodeText, u16, u32 } from '@/foundation/codecs';
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import { inflateBudget, inflateCapped, inflatePieces, type InflateBudget } from './inflate';
import { readZipDirectory, type ZipEntry } from './zip-directory';
import { cleanZipPath } from './zip-path';

const LOCAL_HEADER = { signature: 0x04034b50, length: 30 };
/** So many bytes of a text are handed out at a time, however much comes out of a few packed ones. */
const PIECE = 65_536;

/** The member's data as they lie in the archive, if they may be read. */
function dataOf(bytes: Uint8Array, entry: ZipEntry, most: number, budget: InflateBudget): Uint8Array {
  if (entry.locked) throw new FileProblem('encrypted');
  if (entry.size > most || entry.size > budget.left) throw new FileProblem('too-large');
  const { offset, packedSize, method } = entry;
  if (offset + LOCAL_HEADER.length > bytes.length || u32(bytes, offset) !== LOCAL_HEADER.signature) {
    throw new FileProblem('damaged', 'A member of the archive is missing.');
  }
  const start = offset + LOCAL_HEADER.length + u16(bytes, offset + 26) + u16(bytes, offset + 28);
  if (start + packedSize > bytes.length) throw new FileProblem('damaged', 'The archive is cut short.');
  if (method !== 0 && method !== 8) throw new FileProblem('unsupported', "It's packed in a way this can't unpack.");
  const data = bytes.subarray(start, start + packedSize);
  if (method === 0) {
    if (data.length > most || data.length > budget.left) throw new FileProblem('too-large');
    budget.left -= data.length;
  }
  return data;
}

/** What isn't packed is a view onto the archive. */
export function readZipEntry(
  bytes: Uint8Array,
  entry: ZipEntry,
  most: number = LIMITS.entryBytes,
  budget = inflateBudget(),
): Uint8Array {
  const data = dataOf(bytes, entry, most, budget);
  return entry.method === 0 ? data : inflateCapped(data, most, budget);
}

/** Where the last character begins that isn't whole yet. */
function wholeEnd(bytes: Uint8Array): number {
  for (let back = 1; back <= 3 && back <= bytes.length; back++) {
    const byte = bytes[bytes.length - back]!;
    if (byte >= 0xc0) return (byte >= 0xf0 ? 4 : byte >= 0xe0 ? 3 : 2) > back ? bytes.length - back : bytes.length;
    if (byte < 0x80) break;
  }
  return bytes.length;
}

function* slicesOf(pieces: Iterable<Uint8Array>): Generator<Uint8Array, void> {
  for (const piece of pieces) {
    for (let start = 0; start < piece.length; start += PIECE) yield piece.subarray(start, start + PIECE);
  }
}

function* textPieces(pieces: Iterable<Uint8Array>): Generator<string, void> {
  let rest = new Uint8Array(0);
  for (const piece of slicesOf(pieces)) {
    let bytes = piece;
    if (rest.length > 0) {
      bytes = new Uint8Array(rest.length + piece.length);
      bytes.set(rest);
      bytes.set(piece, rest.length);
    }
    const end = wholeEnd(bytes);
    rest = bytes.slice(end);
    yield decodeText(bytes.subarray(0, end));
  }
  if (rest.length > 0) yield decodeText(rest);
}

export interface Archive {
  entries: readonly ZipEntry[];
  has(path: string): boolean;
  /** Nothing when there is no such member. */
  bytes(path: string, most?: number): Uint8Array | undefined;
  text(path: string, most?: number): string | undefined;
  /** Unpacks no further than its pieces are taken, for what is long or of which only the start is needed. */
  textPieces(path: string, most?: number): Iterable<string> | undefined;
}

const MOST_ENTRIES = 20_000;

/** Whatever is read out of the archive comes off one budget, so that a small file can't fill the phone. */
export function openZip(bytes: Uint8Array): Archive {
  const { entries } = readZipDirectory(bytes, MOST_ENTRIES);
  const byPath = new Map<string, ZipEntry>();
  for (const entry of entries) if (!byPath.has(entry.path)) byPath.set(entry.path, entry);
  const budget = inflateBudget();
  const find = (path: string) => byPath.get(cleanZipPath(path));
  const read = (path: string, most?: number) => {
    const entry = find(path);
    return entry && readZipEntry(bytes, entry, most, budget);
  };
  return {
    entries,
    has: (path) => find(path) !== undefined,
    bytes: read,
    text: (path, most) => {
      const member = read(path, most);
      return member && decodeText(member);
    },
    textPieces: (path, most = LIMITS.entryBytes) => {
      const entry = find(path);
      if (!entry) return undefined;
      const data = dataOf(bytes, entry, most, budget);
      return textPieces(entry.method === 0 ? [data] : inflatePieces(data, most, budget));
    },
  };
}
