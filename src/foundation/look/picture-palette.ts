/*
 * Boils colour samples down to two colours, each a hue and a chroma. Samples are placed on the
 * OKLab colour axes and sorted by hue into twelve bins. The ground is the mean of them all, in
 * which opposite hues cancel out; the accent comes from the three neighbouring bins with the most
 * chroma.
 */
import type { HueChroma, PicturePalette } from './accent';
import { colorAxesOf, type LinearColor } from './linear-color';

const BIN_DEGREES = 30;
const BINS = 360 / BIN_DEGREES;

const sum = (numbers: readonly number[]) => numbers.reduce((total, number) => total + number, 0);

function hueOf(a: number, b: number) {
  const degrees = (Math.atan2(b, a) * 180) / Math.PI;
  // The remainder keeps a tiny negative angle from rounding up to 360, which would fall into a bin
  // that doesn't exist.
  return degrees < 0 ? (degrees + 360) % 360 : degrees;
}

/** To the precision at which palettes are stored and compared. */
const rounded = (h: number, c: number): HueChroma => ({ h: Math.round(h), c: Math.round(c * 1000) / 1000 });

/** A bin and its two neighbours on the colour circle. */
const windowOf = (bin: number) => [(bin + BINS - 1) % BINS, bin, (bin + 1) % BINS];

/** The average colour, and the colour of the hues that weigh most; null without samples. */
export function paletteOfSamples(colors: readonly LinearColor[]): PicturePalette | null {
  if (colors.length === 0) return null;
  const samples = colors.map((color) => {
    const { a, b } = colorAxesOf(color);
    const hue = hueOf(a, b);
    return { a, b, chroma: Math.hypot(a, b), bin: Math.floor(hue / BIN_DEGREES) };
  });

  const meanA = sum(samples.map(({ a }) => a)) / samples.length;
  const meanB = sum(samples.map(({ b }) => b)) / samples.length;
  const ground = rounded(hueOf(meanA, meanB), Math.hypot(meanA, meanB));

  const weights = new Array<number>(BINS).fill(0);
  for (const { bin, chroma } of samples) weights[bin] = (weights[bin] ?? 0) + chroma;
  // The circle closes, so reds at 350 and 10 degrees, in bins 11 and 0, are weighed together.
  const windowWeights = weights.map((_, bin) => sum(windowOf(bin).map((near) => weights[near] ?? 0)));
  const telling = windowOf(windowWeights.indexOf(Math.max(...windowWeights)));

  const chosen = samples.filter(({ bin }) => telling.includes(bin));
  if (chosen.length === 0) return { accent: { h: ground.h, c: 0 }, ground };
  const hue = hueOf(sum(chosen.map(({ a }) => a)), sum(chosen.map(({ b }) => b)));
  // This averages the chromas themselves, so differing hues don't dull the accent.
  const chroma = sum(chosen.map((sample) => sample.chroma)) / chosen.length;
  return { accent: rounded(hue, chroma), ground };
}
