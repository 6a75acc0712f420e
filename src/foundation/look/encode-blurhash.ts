/*
 * Turns raw pixels into BlurHash text that `parseBlurhash` can read back. Stored bytes become
 * linear light, `waveIn` measures one cosine wave at a time, and the results are squeezed into
 * base-83 digits: the grid size, the largest wave, the average colour, then two digits for each
 * other wave. `across` and `down` must be whole numbers from 1 to 9, or the size digit can't be
 * read back.
 */
import { clamp } from '../clamp';
import { BLURHASH_DIGITS } from './blurhash';
import { decode, encode, type LinearColor } from './linear-color';

/**
 * The highest digit comes first: 100 in two digits is 1 and 17, written "1H". A value of 83 **
 * length or more loses its upper part.
 */
const digitsOf = (value: number, length: number) =>
  Array.from({ length }, (_, at) => BLURHASH_DIGITS[Math.floor(value / 83 ** (length - 1 - at)) % 83]).join('');

/** How much of one cosine wave is in the picture; the flat wave gives the average colour. */
function waveIn({ data, width, height }: ImageData, light: readonly number[], i: number, j: number): LinearColor {
  const sum: [number, number, number] = [0, 0, 0];
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const wave = Math.cos((Math.PI * i * x) / width) * Math.cos((Math.PI * j * y) / height);
      const pixel = 4 * (x + y * width);
      sum[0] += wave * (light[data[pixel] ?? 0] ?? 0);
      sum[1] += wave * (light[data[pixel + 1] ?? 0] ?? 0);
      sum[2] += wave * (light[data[pixel + 2] ?? 0] ?? 0);
    }
  }
  const scale = (i === 0 && j === 0 ? 1 : 2) / (width * height);
  return [sum[0] * scale, sum[1] * scale, sum[2] * scale];
}

/** The published compact form of a blurred picture, for browsers, whose image library does not make it. */
export function encodeBlurhash(picture: ImageData, across: number, down: number): string {
  const light = Array.from({ length: 256 }, (_, stored) => decode(stored / 255));
  const [average = [0, 0, 0] as const, ...waves] = Array.from({ length: across * down }, (_, index) =>
    waveIn(picture, light, index % across, Math.floor(index / across)),
  );

  const largest = Math.max(0, ...waves.flat().map(Math.abs));
  // The reader takes (digit + 1) / 166 as the largest: 0.5 gives digit 82, which reads back as 83
  // / 166.
  const largestDigit = clamp(Math.floor(largest * 166 - 0.5), 0, 82);
  const step = (channel: number) => {
    const part = channel / ((largestDigit + 1) / 166);
    return clamp(Math.floor(Math.sign(part) * Math.sqrt(Math.abs(part)) * 9 + 9.5), 0, 18);
  };

  const [red, green, blue] = average.map((channel) => Math.round(encode(clamp(channel)) * 255));
  return [
    digitsOf(across - 1 + (down - 1) * 9, 1),
    digitsOf(largestDigit, 1),
    digitsOf(((red ?? 0) << 16) + ((green ?? 0) << 8) + (blue ?? 0), 4),
    ...waves.map(([r, g, b]) => digitsOf(step(r) * 361 + step(g) * 19 + step(b), 2)),
  ].join('');
}
