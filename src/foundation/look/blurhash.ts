import { clamp } from '../clamp';
import { decode, type LinearColor } from './linear-color';

/** A blurred picture as a sum of cosine waves: `colors` holds the average first, then the others row by row. */
export interface BlurredPicture {
  width: number;
  height: number;
  colors: readonly LinearColor[];
}

export const BLURHASH_DIGITS = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz#$%*+,-.:;=?@[]^_{|}~';

const numberOf = (digits: string) =>
  [...digits].reduce((value, digit) => value * 83 + BLURHASH_DIGITS.indexOf(digit), 0);

function averageColor(digits: string): LinearColor {
  const value = numberOf(digits);
  return [decode((value >> 16) / 255), decode(((value >> 8) & 255) / 255), decode((value & 255) / 255)];
}

function waveColor(digits: string, largest: number): LinearColor {
  const value = numberOf(digits);
  const channel = (step: number) => {
    const offset = (step - 9) / 9;
    return Math.sign(offset) * offset ** 2 * largest;
  };
  return [channel(Math.floor(value / 361)), channel(Math.floor(value / 19) % 19), channel(value % 19)];
}

/** Null for a text that is no BlurHash by its length. */
export function parseBlurhash(hash: string): BlurredPicture | null {
  if (hash.length < 6) return null;
  const size = numberOf(hash.slice(0, 1));
  const width = (size % 9) + 1;
  const height = Math.floor(size / 9) + 1;
  if (hash.length !== 4 + 2 * width * height) return null;

  const largest = (numberOf(hash.slice(1, 2)) + 1) / 166;
  const waves = Array.from({ length: width * height - 1 }, (_, index) =>
    waveColor(hash.slice(6 + 2 * index, 8 + 2 * index), largest),
  );
  return { width, height, colors: [averageColor(hash.slice(2, 6)), ...waves] };
}

/** The blurred picture's colour at a point; x and y run from 0 to 1 from its left and top. */
export function linearAt({ width, colors }: BlurredPicture, x: number, y: number): LinearColor {
  const sum: [number, number, number] = [0, 0, 0];
  colors.forEach(([red, green, blue], index) => {
    const wave = Math.cos(Math.PI * x * (index % width)) * Math.cos(Math.PI * y * Math.floor(index / width));
    sum[0] += red * wave;
    sum[1] += green * wave;
    sum[2] += blue * wave;
  });
  return [clamp(sum[0]), clamp(sum[1]), clamp(sum[2])];
}
