import { FileProblem } from '@/foundation/file-kinds/limits';
import { nameOf } from '@/foundation/file-kinds/paths';

import type { ArchiveContent, ArchiveMember } from './contents';
import { gunzipCapped } from './gunzip';
import { readInTime } from './read-in-time';
import { isTar, listTar, readTar, readTarMember, type TarListing } from './tar';
import { readZipEntry } from './zip';
import { readZipDirectory } from './zip-directory';

export type ArchiveFormat = 'zip' | 'tar' | 'tgz' | 'gz';

const content = (members: ArchiveMember[], total: number): ArchiveContent => ({ view: 'archive', members, total });

/** There is at least one member more when the archive was cut. */
const tarContent = ({ entries, total }: TarListing, clipped: boolean) =>
  content(
    entries.map(({ path, size, directory, modified }) => ({ path, size, directory, modified })),
    total + (clipped ? 1 : 0),
  );

export function readZip(bytes: Uint8Array): ArchiveContent {
  const { entries, total } = readZipDirectory(bytes);
  return content(
    entries.map(({ path, size, directory, modified, locked }) => ({ path, size, directory, modified, locked })),
    total,
  );
}

function* tarListing(bytes: Uint8Array, gzipped: boolean): Generator<void, ArchiveContent> {
  const { clipped, ...listing } = yield* listTar(bytes, gzipped);
  return tarContent(listing, clipped);
}

export const readTarFile = (bytes: Uint8Array) => readInTime(tarListing(bytes, false));
export const readTgz = (bytes: Uint8Array) => readInTime(tarListing(bytes, true));

function* gzipListing(packed: Uint8Array, name: string): Generator<void, ArchiveContent> {
  const { bytes, clipped } = yield* gunzipCapped(packed);
  if (isTar(bytes)) return tarContent(yield* readTar(bytes), clipped);
  if (clipped) throw new FileProblem('too-large');
  const path = nameOf(name).replace(/\.gz$/i, '') || 'file';
  return content([{ path, size: bytes.length, directory: false }], 1);
}

/** One packed file, or an archive that nobody named so. */
export const readGzip = (bytes: Uint8Array, name: string) => readInTime(gzipListing(bytes, name));

function* memberOf(format: ArchiveFormat, bytes: Uint8Array, path: string): Generator<void, Uint8Array> {
  if (format === 'zip') {
    const { entries } = readZipDirectory(bytes, Infinity);
    const entry = entries.find((member) => member.path === path && !member.directory);
    if (!entry) throw new FileProblem('damaged', "That file isn't in the archive.");
    return readZipEntry(bytes, entry).slice();
  }
  if (format !== 'gz') return yield* readTarMember(bytes, format === 'tgz', path);
  const unpacked = yield* gunzipCapped(bytes);
  if (isTar(unpacked.bytes)) return yield* readTarMember(unpacked.bytes, false, path);
  if (unpacked.clipped) throw new FileProblem('too-large');
  return unpacked.bytes;
}

/** The bytes of one member. For a view that opens what an archive holds; today's only lists it. */
export const readArchiveMember = (format: ArchiveFormat, bytes: Uint8Array, path: string) =>
  readInTime(memberOf(format, bytes, path));
