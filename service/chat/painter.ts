/*
 * Turns words into a PNG without an image library. The words are hashed to a seed, hills derives
 * colours and shapes from it, and encodePng asks for the colour of each pixel and packs the bytes.
 * Nothing is random, so the same words and size give the same picture.
 */
import zlib from 'node:zlib';

import type { MutationContext } from '../backend/functions';
import type { Attachment } from './rows';

/** In pixels. */
interface Size {
  width: number;
  height: number;
}

const SQUARE: Size = { width: 512, height: 512 };

/** Paints hills at dusk in colours that follow from the words, and stores the picture. */
export function paintPicture({ files }: MutationContext, words: string, size = SQUARE): Attachment & { url: string } {
  const png = paintBytes(words, size);
  const id = files.store('image/png', png);
  // Here size is the number of bytes; the spread at the end adds width and height.
  return { id, name: 'Picture.png', size: png.length, type: 'image/png', storageId: id, url: files.url(id), ...size };
}

type Colour = [red: number, green: number, blue: number];

/** Gives each column of the picture as a function from height to colour. */
function hills(words: string): (x: number) => (y: number) => Colour {
  // The remainder keeps the seed below 9973. The word "a" gives 7 * 31 + 97 = 314, hence hue 314
  // and a sun at x = 0.39. Empty words give 7.
  const seed = [...words].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 9973, 7);
  const hue = seed % 360;
  const sun = { x: 0.25 + (seed % 50) / 100, y: 0.42 };
  const ridges = [0.55, 0.68, 0.82].map((height, index) => ({ height, wave: 2 + ((seed >> index) % 4), shift: seed / (index + 3) }));
  const ridgeColours = ridges.map((_, index) => fromHsl(hue + 200, 0.35, 0.34 - index * 0.1));
  const sunColour = fromHsl(hue + 20, 0.9, 0.9);
  return (x) => {
    // Worked out once per column, since the tops depend on x alone.
    const tops = ridges.map(({ height, wave, shift }) => height + 0.05 * Math.sin(x * wave * 2 + shift) + 0.02 * Math.sin(x * wave * 7 + shift));
    return (y) => {
      // Heights grow downwards, and later ridges stand in front, so the last top above the point
      // wins. With tops at 0.55, 0.68 and 0.82, y = 0.7 falls on the second ridge. In the sky the
      // index is -1, which finds no colour.
      const ridge = ridgeColours[tops.findLastIndex((top) => y > top)];
      if (ridge) return ridge;
      const fromSun = Math.sqrt((x - sun.x) ** 2 + (y - sun.y) ** 2);
      if (fromSun < 0.07) return sunColour;
      const glow = Math.max(0, 1 - fromSun * 1.8);
      return fromHsl(hue + glow * 30, 0.6, 0.35 + y * 0.35 + glow * 0.15);
    };
  };
}

/**
 * Hues beyond 360 are fine because channel wraps them, but negative ones are not. Hue 0 at
 * saturation 1 and lightness 0.5 gives 255, 0, 0.
 */
function fromHsl(hue: number, saturation: number, lightness: number): Colour {
  const reach = saturation * Math.min(lightness, 1 - lightness);
  return [channel(hue / 30, lightness, reach), channel(hue / 30 + 8, lightness, reach), channel(hue / 30 + 4, lightness, reach)];
}

function channel(place: number, lightness: number, reach: number): number {
  const within = place % 12;
  return Math.round(255 * (lightness - reach * Math.max(-1, Math.min(within - 3, 9 - within, 1))));
}

/** The same hills as the bytes of a file. */
export const paintBytes = (words: string, size: Size): Buffer => encodePng(size, hills(words));

function encodePng({ width, height }: Size, columns: (x: number) => (y: number) => Colour): Buffer {
  // The last three bytes stay zero: standard compression, standard filtering, no interlacing.
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 2], 8); // 8 bits a channel, red green blue
  const rows = Buffer.alloc(height * (1 + width * 3)); // each row begins with a zero: no filter
  for (let x = 0; x < width; x += 1) {
    const column = columns(x / width);
    for (let y = 0; y < height; y += 1) {
      // Skips the rows above and this row's filter byte. At width 512 a row takes 1537 bytes, so x
      // = 2, y = 1 lands at 1544.
      const at = y * (1 + width * 3) + 1 + x * 3;
      [rows[at], rows[at + 1], rows[at + 2]] = column(y / height);
    }
  }
  // The signature needs latin1, as UTF-8 would turn its first byte into two.
  return Buffer.concat([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'), chunk('IHDR', header), chunk('IDAT', zlib.deflateSync(rows, { level: 3 })), chunk('IEND', Buffer.alloc(0))]);
}

function chunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), data]);
  const length = Buffer.alloc(4);
  length.writeUInt32BE(data.length);
  const sum = Buffer.alloc(4);
  // The checksum covers the type and the data, while the length counts the data alone.
  sum.writeUInt32BE(zlib.crc32(body));
  return Buffer.concat([length, body, sum]);
}
