import { Dimensions } from 'react-native';

import { forgetOnSignOut } from '../forget-user';
import { createJsonPref, personal } from '../prefs';
import { record } from '../readers';
import { useStore } from '../store';
import { readPicturePalette, type PicturePalette } from './accent';
import { blurPicture } from './blur-picture';
import { linearAt, parseBlurhash, type BlurredPicture } from './blurhash';
import { encode, luminanceOf } from './linear-color';
import { paletteOfSamples } from './picture-palette';
import type { PictureSource } from './wallpaper';

/** How dark and how bright the shown part of a picture is, and the whole picture's palette. */
export interface PictureLight {
  v: typeof VERSION;
  /** The shown wallpaper's key. */
  key: string;
  /** The luminances that bound the darkest and the brightest tenth. */
  dark: number;
  bright: number;
  /** The same for the smallest and the largest channel, as sRGB stores them. */
  low: number;
  high: number;
  palette: PicturePalette | null;
}

/** A record of another version is dropped, and its picture studied anew. */
const VERSION = 2;

function readLight(stored: unknown): PictureLight | null {
  const { v, key, dark, bright, low, high, palette: storedPalette } = record(stored) ?? {};
  const palette = readPicturePalette(storedPalette);
  if (v !== VERSION || typeof key !== 'string' || (storedPalette !== null && !palette)) return null;
  if (typeof dark !== 'number' || typeof bright !== 'number') return null;
  if (typeof low !== 'number' || typeof high !== 'number') return null;
  return { v, key, dark, bright, low, high, palette };
}

/** Of the picture studied last only. */
const lightPref = personal(createJsonPref<PictureLight | null>('wallpaper-light', null, readLight));

/** The blur tells the picture's areas apart, and a small decoding is enough for it. */
const BLUR = { maxWidth: 64, across: 6, down: 4 };

/** Samples are taken on a grid of this many rows and columns. */
const GRID = 12;

/** The colours on the grid over a strip of the picture that begins at `start` and is `width` wide. */
const samplesOf = (blurred: BlurredPicture, start: number, width: number) =>
  Array.from({ length: GRID * GRID }, (_, index) =>
    linearAt(blurred, start + (width * ((index % GRID) + 0.5)) / GRID, (Math.floor(index / GRID) + 0.5) / GRID),
  );

function percentile(values: readonly number[], part: number): number {
  const sorted = [...values].sort((a, b) => a - b);
  return sorted[Math.floor(part * (sorted.length - 1))] ?? 0;
}

interface Size {
  width: number;
  height: number;
}

const aspectOf = ({ width, height }: Size) => width / Math.max(1, height);

function lightOf(key: string, blurred: BlurredPicture, picture: Size, window: Size): PictureLight {
  // The picture covers the window, centred: a wide one loses its sides.
  const visible = Math.min(1, aspectOf(window) / aspectOf(picture));
  const shown = samplesOf(blurred, (1 - visible) / 2, visible);
  const luminances = shown.map(luminanceOf);
  return {
    v: VERSION,
    key,
    dark: percentile(luminances, 0.1),
    bright: percentile(luminances, 0.9),
    low: percentile(
      shown.map((color) => encode(Math.min(...color))),
      0.1,
    ),
    high: percentile(
      shown.map((color) => encode(Math.max(...color))),
      0.9,
    ),
    palette: paletteOfSamples(samplesOf(blurred, 0, 1)),
  };
}

/** The key of the study under way. A later one takes its place, and the earlier one then stores nothing. */
let underWay: string | null = null;
forgetOnSignOut('study of a wallpaper', () => void (underWay = null));

/** Studies a picture once and keeps its light. True when a new record was stored; never rejects. */
export async function studyPicture(key: string, source: PictureSource): Promise<boolean> {
  if (lightPref.get()?.key === key || underWay === key) return false;
  underWay = key;
  try {
    const picture = await blurPicture(source, BLUR);
    const blurred = parseBlurhash(picture.blurhash ?? '');
    if (!blurred || underWay !== key) return false;
    lightPref.set(lightOf(key, blurred, picture, Dimensions.get('window')));
    return true;
  } catch (error) {
    console.warn("Couldn't read the background picture's light.", error);
    return false;
  } finally {
    if (underWay === key) underWay = null;
  }
}

const ofKey = (light: PictureLight | null, key: string | null) => (light?.key === key ? light : null);

/** The light of the shown wallpaper, once it is known. */
export const usePictureLight = (key: string | null): PictureLight | null => ofKey(useStore(lightPref), key);

export const readPalette = (key: string): PicturePalette | null => ofKey(lightPref.get(), key)?.palette ?? null;
