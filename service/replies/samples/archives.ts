import zlib from 'node:zlib';

export type Entry = [path: string, content: string | Buffer];

const bytesOf = (content: string | Buffer) => Buffer.from(content);

/** A zip file. The first entry is not compressed, as some formats want it. */
export function zipOf(entries: readonly Entry[]): Buffer {
  const files: Buffer[] = [];
  const directory: Buffer[] = [];
  let offset = 0;
  entries.forEach(([path, content], index) => {
    const name = Buffer.from(path);
    const bytes = bytesOf(content);
    const packed = index === 0 ? bytes : zlib.deflateRawSync(bytes);
    // What the entry and the directory both say of the file.
    const about = Buffer.alloc(26);
    about.writeUInt16LE(20, 0);
    about.writeUInt16LE(0x0800, 2);
    about.writeUInt16LE(index === 0 ? 0 : 8, 4);
    about.writeUInt32LE(0x5a210000, 6);
    about.writeUInt32LE(zlib.crc32(bytes), 10);
    about.writeUInt32LE(packed.length, 14);
    about.writeUInt32LE(bytes.length, 18);
    about.writeUInt16LE(name.length, 22);
    files.push(Buffer.from('PK\u0003\u0004'), about, name, packed);
    const place = Buffer.alloc(14);
    place.writeUInt32LE(offset, 10);
    directory.push(Buffer.from('PK\u0001\u0002\u0014\u0000'), about, place, name);
    offset += 30 + name.length + packed.length;
  });
  const list = Buffer.concat(directory);
  const end = Buffer.alloc(22);
  end.write('PK\u0005\u0006');
  end.writeUInt16LE(entries.length, 8);
  end.writeUInt16LE(entries.length, 10);
  end.writeUInt32LE(list.length, 12);
  end.writeUInt32LE(offset, 16);
  return Buffer.concat([...files, list, end]);
}

const BLOCK = 512;

export function tarOf(entries: readonly Entry[]): Buffer {
  const parts = entries.flatMap(([path, content]) => {
    const bytes = bytesOf(content);
    const head = Buffer.alloc(BLOCK);
    const octal = (value: number, at: number, length: number) => head.write(`${value.toString(8).padStart(length - 1, '0')}\0`, at);
    head.write(path);
    octal(0o644, 100, 8);
    octal(0, 108, 8);
    octal(0, 116, 8);
    octal(bytes.length, 124, 12);
    octal(1_735_689_600, 136, 12);
    head.write('        0', 148);
    head.write('ustar\u000000', 257);
    octal(head.reduce((sum, byte) => sum + byte, 0), 148, 7);
    return [head, bytes, Buffer.alloc((BLOCK - (bytes.length % BLOCK)) % BLOCK)];
  });
  return Buffer.concat([...parts, Buffer.alloc(2 * BLOCK)]);
}
