/*
 * Tests how ZIP, tar and gzip archives are listed and how single members are read from them,
 * including archives that are cut short, mislabelled or larger than allowed. The archives are
 * built in memory: well-formed ZIPs by a helper, with single bytes of their directory then
 * changed, and tar members block by block, so that a header can say something untrue. Most checks
 * go through the same entry points for all formats, while some call the ZIP functions directly to
 * set limits or see raw entries.
 */
import { gzipSync, strToU8 } from 'fflate';
import { expect, it, test } from 'vitest';

import { encodeUtf8 } from '@/foundation/codecs';
import type { FileFormat } from '@/foundation/file-kinds/table';

import { readArchiveMember } from './archives';
import type { ArchiveContent } from './contents';
import { zipped } from './fixture';
import { readFile } from './formats';
import { inflateBudget } from './inflate';
import { openZip, readZipEntry } from './zip';
import { readZipDirectory, type ZipEntry } from './zip-directory';
import { resolveZipPath } from './zip-path';

const read = async (format: FileFormat, bytes: Uint8Array, name?: string) =>
  (await readFile(format, bytes, name)) as ArchiveContent;

const text = (bytes: Uint8Array) => new TextDecoder().decode(bytes);

/** An archive with some of its bytes changed: `at` counts from the first header of its directory. */
function changed(archive: Uint8Array, changes: Record<number, number>) {
  // A copy, so the given archive stays as it is. Its buffer also starts at the first byte, which
  // the view relies on.
  const bytes = archive.slice();
  const view = new DataView(bytes.buffer);
  // The record that ends a ZIP is 22 bytes long and holds the offset of the directory at byte 16,
  // thus 6 before the end. This works only while no comment follows the record.
  const directory = view.getUint32(bytes.length - 6, true);
  for (const [at, value] of Object.entries(changes)) bytes[directory + Number(at)] = value;
  return bytes;
}

/**
 * The added bytes are zeros, and the comment length in the end record isn't updated. A reader has
 * to find the record by searching backwards.
 */
function commented(archive: Uint8Array, length: number) {
  const bytes = new Uint8Array(archive.length + length);
  bytes.set(archive);
  return bytes;
}

it('lists what an archive holds, up to a cap', async () => {
  // Keys that are whole numbers are kept in ascending order by JavaScript objects, so the second
  // member is sure to be "1".
  const many = await read('zip', zipped(Object.fromEntries(Array.from({ length: 2100 }, (_, index) => [`${index}`, 'x']))));
  expect([many.members.length, many.total, many.members[1]]).toMatchObject([2000, 2100, { path: '1', size: 1, directory: false, locked: false }]);
  const one = zipped({ a: 'x' });
  // A comment has a 16-bit length, so 65,535 bytes is the longest there can be. One byte more puts
  // the end record out of reach of the search.
  expect((await read('zip', commented(one, 65_535))).total).toBe(1);
  await expect(read('zip', commented(one, 65_536))).rejects.toMatchObject({ code: 'damaged', message: 'Not a ZIP archive.' });
});

// A lone 0xe9 isn't valid UTF-8, so it has to be read in another encoding, while the two bytes of
// "ü" are valid and are read as UTF-8. The last name loses its leading slash, and its backslash
// becomes a slash.
test.each([
  [[0xe9], 'é'],
  // “Größe” and “Отчёт” as DOS wrote them.
  [[0x47, 0x72, 0x94, 0xe1, 0x65], 'Größe'],
  [[0x8e, 0xe2, 0xe7, 0xf1, 0xe2], 'Отчёт'],
  [[...encodeUtf8('ü')], 'ü'],
  [[...encodeUtf8('/a\\b')], 'a/b'],
])('reads the name %j', (name, expected) => {
  // The name is first filled with as many letters as there are bytes, so they can be replaced
  // without moving anything. It follows the 46 fixed bytes of its directory header.
  const archive = zipped({ ['x'.repeat(name.length)]: '' });
  expect(readZipDirectory(changed(archive, Object.fromEntries(name.map((byte, index) => [46 + index, byte])))).entries[0]?.path).toBe(expected);
});

it('reads the large numbers of large archives', () => {
  // Written by hand at fixed places, since a real archive with these numbers would take gigabytes.
  // What isn't set stays zero.
  const [bytes, view] = (() => {
    const buffer = new ArrayBuffer(400);
    return [new Uint8Array(buffer), new DataView(buffer)] as const;
  })();
  const directory = 100;
  view.setUint32(directory, 0x02014b50, true);
  view.setUint32(directory + 20, 3, true);
  // All bits set means that the real number is in the extra field. The offset below does the same,
  // but the packed size is given here, so the extra field must hold just the other two.
  view.setUint32(directory + 24, 0xffffffff, true);
  view.setUint16(directory + 28, 1, true);
  view.setUint16(directory + 30, 24, true);
  view.setUint32(directory + 42, 0xffffffff, true);
  bytes[directory + 46] = 0x61;
  // An empty field with the id 9 comes first and has to be stepped over. Then comes id 1 with 16
  // bytes, for the size and the offset. With two headers of 4 bytes that makes the 24 declared
  // above.
  [9, 0, 1, 16].forEach((value, index) => view.setUint16(directory + 47 + index * 2, value, true));
  view.setBigUint64(directory + 55, 5_000_000_000n, true);
  view.setBigUint64(directory + 63, 7n, true);
  // The large end record, with the number of members at byte 32 and the directory's offset at byte
  // 48. The total of 70,000 comes from here, though only one header can be listed.
  const record = 200;
  view.setUint32(record, 0x06064b50, true);
  view.setBigUint64(record + 32, 70_000n, true);
  view.setBigUint64(record + 48, BigInt(directory), true);
  // The locator takes 20 bytes and has to stand right before the usual end record, which fills the
  // last 22 of the 400 bytes. It points to the large record.
  view.setUint32(358, 0x07064b50, true);
  view.setBigUint64(366, BigInt(record), true);
  view.setUint32(378, 0x06054b50, true);
  expect(readZipDirectory(bytes)).toMatchObject({
    entries: [{ path: 'a', size: 5_000_000_000, packedSize: 3, offset: 7 }],
    total: 70_000,
  });
});

it('never unpacks more than it may, whatever the archive says', () => {
  const archive = zipped({ a: new Uint8Array(400), b: new Uint8Array(400), c: 'small' });
  const [a, b, c] = readZipDirectory(archive).entries as [ZipEntry, ZipEntry, ZipEntry];
  const budget = inflateBudget(700);
  expect(readZipEntry(archive, a, 400, budget).length).toBe(400);
  expect(() => readZipEntry(archive, b, 400, budget)).toThrow('too-large');
  // The entry now claims a single byte, so a check of the stated size would let it pass. The limit
  // has to hold during the unpacking too.
  expect(() => readZipEntry(archive, { ...b, size: 1 }, 400, budget)).toThrow('It unpacks to more than a preview holds.');
  expect(() => readZipEntry(archive, { ...a, size: 1 }, 399)).toThrow('It unpacks to more than a preview holds.');
  expect(text(readZipEntry(archive, c, 5, budget))).toBe('small');
  // 700 - 400 - 5 = 295: the refused reads in between took nothing from the budget.
  expect(budget.left).toBe(295);
});

// The path is put in order before the lookup, but it has to be whole: the bare name "b" finds
// nothing.
it('finds members by their paths', () => {
  const archive = openZip(zipped({ 'a/b': 'one' }));
  expect([archive.text('/a\\b'), archive.text('b'), archive.has('a/b')]).toEqual(['one', undefined, true]);
});

// Places in the directory header: 8 has the flag for encryption, 10 the packing method and 42 the
// offset of the member's own header. 22 is the third byte of the packed size, so a 9 there claims
// over 589,000 bytes.
it.each([
  ['a password', { 8: 1 }, 'encrypted'],
  ['another way of packing', { 10: 12 }, "It's packed in a way this can't unpack."],
  ['a header elsewhere', { 42: 5 }, 'A member of the archive is missing.'],
  ['data beyond the end', { 22: 9 }, 'The archive is cut short.'],
])('refuses a member with %s', (_, changes, message) => {
  // Opened outside the expectation, so the archive itself has to open. Only reading the member may
  // fail.
  const archive = openZip(changed(zipped({ a: 'words words words words' }), changes));
  expect(() => archive.bytes('a')).toThrow(message);
});

it('hands out long texts piece by piece, with whole letters', () => {
  // The letters take two, three and four bytes in UTF-8, so borders between pieces are likely to
  // fall inside some of them. The changing numbers keep the text from packing down to very little.
  const words = Array.from({ length: 20_000 }, (_, index) => `${(index * 7919) % 10_007} Übung 请看 😀`).join(' ');
  const pieces = [...openZip(zipped({ a: words })).textPieces('a')!];
  expect([pieces.length > 10, pieces.join('') === words]).toEqual([true, true]);
});

// A target counts from the folder of the file that names it, or from the root if it begins with a
// slash. Going up beyond the root stays at the root.
test.each([
  ['word/document.xml', 'media/a.png', 'word/media/a.png'],
  ['ppt/slides/a.xml', '../media/./a.png', 'ppt/media/a.png'],
  ['a/b.xml', '/xl/c.xml', 'xl/c.xml'],
  ['a.xml', '../../b.xml', 'b.xml'],
])('from %s, %s is %s', (from, target, expected) => expect(resolveZipPath(from, target)).toBe(expected));

/** A tar member: its header and its data in whole blocks. */
function member(name: string | Uint8Array, data = '', { kind = '0', prefix = '', size = '' as string | Uint8Array, at386 = '' } = {}): Uint8Array {
  // A header takes 512 bytes and data is filled up to whole blocks: 5 characters make 1024 bytes
  // in all, no data makes 512.
  const bytes = new Uint8Array(512 + Math.ceil(data.length / 512) * 512);
  const put = (field: string | Uint8Array, at: number) => bytes.set(typeof field === 'string' ? strToU8(field) : field, at);
  put(name, 0);
  // A given size replaces the true one, which lets a test write a wrong size or one in binary
  // form.
  put(size || data.length.toString(8).padStart(11, '0'), 124);
  put((1_700_000_000).toString(8), 136);
  // The checksum is taken with its own field full of spaces, and is written over them afterwards.
  // Header fields therefore have to be put in before the sum, and the data, which it doesn't
  // cover, after it.
  put('        ', 148);
  put(kind, 156);
  put('ustar', 257);
  put(prefix, 345);
  put(at386, 386);
  const sum = bytes.subarray(0, 512).reduce((total, byte) => total + byte, 0);
  put(`${sum.toString(8).padStart(6, '0')}\0 `, 148);
  put(data, 512);
  return bytes;
}

/**
 * Two blocks of zeros end a tar archive.
 */
const tar = (...members: Uint8Array[]) => new Uint8Array([...members, new Uint8Array(1024)].flatMap((part) => [...part]));
const long = 'l'.repeat(300);
/**
 * A member of kind L or x isn't a file but names the one after it: the first gives a name too long
 * for the 100 bytes of the field, the second one with a letter beyond ASCII. The last member has
 * its size in binary, marked by the 0x80, and its prefix makes the path "p/b".
 */
const TAR = tar(
  member('folder/', '', { kind: '5' }),
  member('a', 'words'),
  member('x', `${long}\0`, { kind: 'L' }),
  member('cut', 'more'),
  member('x', '17 path=ü/name\n', { kind: 'x' }),
  member('cut'),
  member('link', '', { kind: '2' }),
  member('b', 'end', { prefix: 'p', size: new Uint8Array([0x80, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 3]) }),
);

it('lists tar archives, packed or not, also under another name', async () => {
  const content = await read('tar', TAR);
  // Five of the eight headers are listed. The two that only carry names are used up by their
  // followers, and the link is left out.
  expect(content.members.map(({ path, size }) => [path, size])).toEqual([['folder/', 0], ['a', 5], [long, 4], ['ü/name', 0], ['p/b', 3]]);
  expect(content).toMatchObject({ total: 5, members: [{ directory: true, modified: 1_700_000_000_000 }, {}, {}, {}, {}] });
  expect(await read('tgz', gzipSync(TAR))).toEqual(content);
  expect((await read('tar', tar(member(Buffer.from('Größe', 'latin1'))))).members[0]?.path).toBe('Größe');
  expect(await read('gz', gzipSync(TAR), 'a.gz')).toEqual(content);
  const numbers = Array.from({ length: 20_000 }, (_, index) => (index * 7919) % 10_007).join(' ');
  const large = gzipSync(tar(member('a'), member('b', numbers), member('c')));
  // The cut falls within the data of b, whose header has been read by then, so b is still listed.
  // The total is one more than the list, which tells that the archive goes on.
  expect(await read('tgz', large.subarray(0, large.length / 2))).toMatchObject({ members: [{ path: 'a' }, { path: 'b' }], total: 3 });
  // Its size leads back to where it begins.
  expect((await read('tar', tar(member('a', '', { size: '-1000' })))).total).toBe(1);
  // Less than one block is an empty archive, but a full block whose checksum doesn't fit isn't a
  // tar archive at all.
  expect((await read('tar', new Uint8Array(100))).total).toBe(0);
  await expect(read('tar', new Uint8Array(600).fill(1))).rejects.toMatchObject({ message: 'Not a tar archive.' });
});

it('reads files with holes, and what comes after them', async () => {
  // Eleven octal digits and a zero byte fill a number field of 12 bytes.
  const octal = (number: number) => `${number.toString(8).padStart(11, '0')}\0`;
  // Five parts of one byte each. The header has room for four, then a mark that more follow and
  // the full size of 5000, so the fifth goes into a block of its own.
  const parts = [0, 1000, 2000, 3000, 4000].map((start) => octal(start) + octal(1));
  const more = parts[4]!.padEnd(512, '\0');
  // The list of its parts goes on in a block before the data, which its size doesn't count.
  const sparse = member('disk', `${more}abcde`, { kind: 'S', size: octal(5), at386: `${parts.slice(0, 4).join('')}\x01${octal(5000)}` });
  const bytes = tar(sparse, member('after', 'words'));
  expect(await read('tar', bytes)).toMatchObject({ members: [{ path: 'disk', size: 5000 }, { path: 'after', size: 5 }], total: 2 });
  const disk = await readArchiveMember('tar', bytes, 'disk');
  // The first stored byte, "a", lands at 0 and the fifth, "e", at 4000. The holes between them are
  // filled with zeros.
  expect([disk.length, disk[0], disk[1], disk[4000]]).toEqual([5000, 97, 0, 101]);
  // What can't be read is there all the same.
  expect(await read('tar', tar(member('a'), new Uint8Array(512).fill(1)))).toMatchObject({ members: [{ path: 'a' }], total: 2 });
});

// The same file in three notations: 2 bytes at 9 and 3 bytes at 4000, in a file of 5000. The first
// repeats a pair of records for each part, the second lists them in one record, and the third puts
// the list at the head of the data.
test.each([
  ['0.0', ['path=disk', 'GNU.sparse.size=5000', 'GNU.sparse.numblocks=2', 'GNU.sparse.offset=9', 'GNU.sparse.numbytes=2', 'GNU.sparse.offset=4000', 'GNU.sparse.numbytes=3'], ''],
  ['0.1', ['GNU.sparse.size=5000', 'GNU.sparse.numblocks=2', 'GNU.sparse.name=disk', 'GNU.sparse.map=9,2,4000,3'], ''],
  ['1.0', ['GNU.sparse.major=1', 'GNU.sparse.minor=0', 'GNU.sparse.name=disk', 'GNU.sparse.realsize=5000', 'path=parts/disk'], '2\n9\n2\n4000\n3\n'],
])('reads files with holes as pax archives of version %s hold them', async (_, records, map) => {
  // A record begins with its own length, which counts the two digits, the space and the line
  // break: "path=disk" has 9 characters and gets 13. This holds while the length has two digits.
  const header = records.map((record) => `${record.length + 4} ${record}\n`).join('');
  // A list in the data fills a whole block before the content starts. Without one, the content
  // starts at once.
  const data = `${map && map.padEnd(512, '\0')}abcde`;
  const bytes = tar(member('x', header, { kind: 'x' }), member('parts/disk', data), member('after', 'words'));
  expect(await read('tar', bytes)).toMatchObject({ members: [{ path: 'disk', size: 5000 }, { path: 'after', size: 5 }], total: 2 });
  const disk = await readArchiveMember('tar', bytes, 'disk');
  expect([disk.length, text(disk.subarray(9, 12)), text(disk.subarray(4000, 4003))]).toEqual([5000, 'ab\0', 'cde']);
});

it('lists the one file that gzip packs', async () => {
  const packed = gzipSync(strToU8('words '.repeat(100_000)));
  // gzip holds one file, so its name is made from the archive's, without the folder and the
  // ending. Nothing is left of ".gz", which gives "file". Half a stream is refused here, unlike
  // the halved tar above.
  expect(await read('gz', packed, 'logs/a.TXT.GZ')).toMatchObject({ members: [{ path: 'a.TXT', size: 600_000 }], total: 1 });
  expect((await read('gz', packed, '.gz')).members[0]?.path).toBe('file');
  await expect(read('gz', packed.subarray(0, packed.length / 2))).rejects.toMatchObject({ code: 'too-large' });
  await expect(read('gz', strToU8('no gzip at all'))).rejects.toMatchObject({ message: "It couldn't be unpacked." });
});

it('reads single members', async () => {
  expect(text(await readArchiveMember('zip', zipped({ 'a/b': 'zip' }), 'a/b'))).toBe('zip');
  expect(text(await readArchiveMember('tar', TAR, long))).toBe('more');
  // A tar inside is looked through even when the format is plain gzip. If there is none, as in the
  // next check, the one file is returned whatever path is asked for.
  expect(text(await readArchiveMember('gz', gzipSync(TAR), 'p/b'))).toBe('end');
  expect(text(await readArchiveMember('gz', gzipSync(strToU8('one')), 'any'))).toBe('one');
  // A folder is listed but has no content to read, so it fails just like a path that doesn't
  // exist.
  for (const path of ['none', 'folder/']) {
    await expect(readArchiveMember('tgz', gzipSync(TAR), path)).rejects.toMatchObject({ message: "That file isn't in the archive." });
  }
});
