/*
 * Reads the merged picture of a Photoshop file into RGBA pixels. The header is checked first,
 * since later offsets and sizes rest on it; then three sections are stepped over to reach the
 * picture, which is stored channel after channel. `psdPixels` finds where each channel starts,
 * unpacks it row by row into one reused buffer and has `paintRow` lay it over the shared pixels.
 * It yields along the way so that `readInTime` can stop it.
 */
import { u16be, u32be } from '@/foundation/codecs';
import { FileProblem, LIMITS } from '@/foundation/file-kinds/limits';

import type { PixelContent } from './contents';
import { readInTime } from './read-in-time';

/** How many channels make the colour, by the file's colour mode. */
const COLORS = new Map([
  [1, 1],
  [3, 3],
  [4, 4],
]);
const CMYK = 4;

const cutShort = () => new FileProblem('damaged', 'The file is cut short.');

/**
 * What `readHeader` lets through has an area above 0 and within the limit, at least as many
 * channels as colours, and a depth of 1 or 2.
 */
interface Header {
  channels: number;
  width: number;
  height: number;
  /** Of one sample, in bytes. */
  depth: number;
  mode: number;
  colors: number;
}

function readHeader(bytes: Uint8Array): Header {
  // The header takes 26 bytes and the length of the first section 4, so the reads below stay
  // within the file.
  if (bytes.length < 30 || u32be(bytes, 0) !== 0x38425053) throw new FileProblem('damaged', 'Not a Photoshop file.');
  const bits = u16be(bytes, 22);
  if (u16be(bytes, 4) !== 1 || (bits !== 8 && bits !== 16)) {
    throw new FileProblem('unsupported', "A Photoshop file of this kind can't be shown.");
  }
  const mode = u16be(bytes, 24);
  const colors = COLORS.get(mode);
  if (!colors) throw new FileProblem('unsupported', "Its color mode can't be shown.");
  const [channels, height, width] = [u16be(bytes, 12), u32be(bytes, 14), u32be(bytes, 18)];
  // Checked before `psdPixels` reserves four bytes for each pixel.
  if (width * height === 0 || width * height > LIMITS.pixels) throw new FileProblem('too-large');
  if (channels < colors) throw new FileProblem('damaged', 'Some of its colors are missing.');
  return { channels, width, height, depth: bits / 8, mode, colors };
}

/** Unpacks runs of equal bytes, as far as there is room. */
function unpackRow(packed: Uint8Array, row: Uint8Array) {
  let to = 0;
  for (let from = 0; from < packed.length && to < row.length; ) {
    // Below 128, count + 1 bytes follow as they are; above it, the next byte is repeated 257 -
    // count times; 128 itself does nothing. So 2, 7, 8, 9, 254, 5 unpacks to 7, 8, 9, 5, 5, 5.
    const count = packed[from++]!;
    if (count < 128) {
      const literal = packed.subarray(from, from + Math.min(count + 1, row.length - to));
      row.set(literal, to);
      to += literal.length;
      from += count + 1;
    } else if (count > 128) {
      const end = Math.min(to + 257 - count, row.length);
      row.fill(packed[from++] ?? 0, to, end);
      to = end;
    }
  }
}

/** How many bytes each row takes, channel by channel; undefined when nothing is packed. */
function rowLengths(bytes: Uint8Array, at: number, rows: number): ((row: number) => number) | undefined {
  const compression = u16be(bytes, at);
  if (compression === 0) return undefined;
  if (compression !== 1) throw new FileProblem('unsupported', "Its picture is packed in a way this can't unpack.");
  // The table has two bytes for each row of each channel. With all of it inside the file, the
  // returned function can be called for any of these rows.
  if (at + 2 + rows * 2 > bytes.length) throw cutShort();
  return (row) => u16be(bytes, at + 2 + row * 2);
}

function* psdPixels(bytes: Uint8Array): Generator<void, PixelContent> {
  const { channels, width, height, depth, mode, colors } = readHeader(bytes);
  let at = 26;
  for (let section = 0; section < 3; section++) {
    if (at + 4 > bytes.length) throw cutShort();
    at += 4 + u32be(bytes, at);
    // After the last section this makes sure that the two bytes naming the compression are there.
    if (at + 2 > bytes.length) throw cutShort();
  }
  const packedLength = rowLengths(bytes, at, channels * height);
  at += 2 + (packedLength ? channels * height * 2 : 0);

  const rowBytes = width * depth;
  const starts: number[] = [];
  // Packed rows differ in length, so a channel's start is known only by adding up all rows before
  // it.
  for (let channel = 0; channel < channels; channel++) {
    starts.push(at);
    if (packedLength) for (let y = 0; y < height; y++) at += packedLength(channel * height + y);
    else at += rowBytes * height;
    // A picture that ends up to one row early is still shown.
    if (at > bytes.length + rowBytes) throw cutShort();
    yield;
  }

  // Filled with 255, the picture is opaque unless a channel of opacity is painted over it.
  const rgba = new Uint8Array(width * height * 4).fill(255);
  const row = new Uint8Array(rowBytes);
  // One channel beyond the colours is taken as opacity, except in CMYK, where the fourth is black.
  // Any further ones are left out: RGB with five channels uses four.
  const shown = Math.min(channels, mode === CMYK ? colors : colors + 1);
  // Pauses after about 65,536 pixels: every 66 rows at a width of 1000, and every row in very wide
  // pictures.
  const rowsAtATime = Math.ceil(65_536 / width);
  for (let channel = 0; channel < shown; channel++) {
    let from = starts[channel]!;
    for (let y = 0; y < height; y++) {
      if (y % rowsAtATime === 0) yield;
      const length = packedLength ? packedLength(channel * height + y) : rowBytes;
      const data = bytes.subarray(from, from + length);
      if (packedLength) unpackRow(data, row);
      else row.set(data);
      from += length;
      // The part of `rgba` is a view, so painting it changes the picture itself.
      paintRow(rgba.subarray(y * width * 4, (y + 1) * width * 4), row, depth, channel, mode);
    }
  }
  return { view: 'pixels', width, height, rgba };
}

/**
 * Channels have to come in order, because black darkens the colours that are already there. CMYK
 * samples are stored with 255 for no ink, so the first three serve as red, green and blue, and
 * black scales them: 200 under a black of 128 becomes 100.
 */
function paintRow(pixels: Uint8Array, row: Uint8Array, depth: number, channel: number, mode: number) {
  const isBlack = mode === CMYK && channel === 3;
  const isGrey = mode === 1 && channel === 0;
  // A grey picture's second channel is how opaque it is.
  const place = mode === 1 && channel === 1 ? 3 : channel;
  for (let from = 0, to = 0; to < pixels.length; from += depth, to += 4) {
    // Of a 16-bit sample this is the high byte; the low one is skipped by stepping `depth` bytes.
    const sample = row[from]!;
    if (isGrey) pixels.fill(sample, to, to + 3);
    else if (isBlack) for (let color = to; color < to + 3; color++) pixels[color] = (pixels[color]! * sample) / 255;
    else pixels[to + place] = sample;
  }
}

export const readPsd = (bytes: Uint8Array): Promise<PixelContent> => readInTime(psdPixels(bytes));
