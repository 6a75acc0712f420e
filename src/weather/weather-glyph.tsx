/*
 * Chooses the picture for a weather code and the time of day, and draws it in a colour of the
 * palette. Each choice pairs a system symbol with a drawing to fall back on, and Icon receives
 * both.
 */
import { Icon, type IconPair } from '@/foundation/icon';
import type { Palette } from '@/foundation/theme/palettes';

import { DRAWINGS } from './weather-drawings';

const SUN: IconPair = { sf: 'sun.max.fill', fallback: DRAWINGS.sun };
const MOON: IconPair = { sf: 'moon.fill', fallback: DRAWINGS.moon };
const CLOUD: IconPair = { sf: 'cloud.fill', fallback: DRAWINGS.cloud };
const CLOUD_MOON: IconPair = { sf: 'cloud.moon.fill', fallback: DRAWINGS.cloudMoon };
export const CLOUD_SUN: IconPair = { sf: 'cloud.sun.fill', fallback: DRAWINGS.cloudSun };

/** By the number that weather services give the conditions. */
const GLYPHS: readonly (readonly [codes: readonly number[], glyph: IconPair])[] = [
  [[45, 48], { sf: 'cloud.fog.fill', fallback: DRAWINGS.fog }],
  [[51, 53, 55, 61], { sf: 'cloud.drizzle.fill', fallback: DRAWINGS.drizzle }],
  [[56, 57, 66, 67], { sf: 'cloud.sleet.fill', fallback: DRAWINGS.sleet }],
  [[63, 80, 81], { sf: 'cloud.rain.fill', fallback: DRAWINGS.rain }],
  [[65, 82], { sf: 'cloud.heavyrain.fill', fallback: DRAWINGS.heavyRain }],
  [[71, 73, 75, 77, 85, 86], { sf: 'cloud.snow.fill', fallback: DRAWINGS.snow }],
  [[95], { sf: 'cloud.bolt.fill', fallback: DRAWINGS.thunder }],
  [[96, 99], { sf: 'cloud.bolt.rain.fill', fallback: DRAWINGS.thunderstorm }],
];

/**
 * Day or night matters for codes 0 to 2 alone; rain at night looks like rain by day.
 */
export function weatherGlyph(code: number, isDay: boolean): IconPair {
  if (code === 0 || code === 1) return isDay ? SUN : MOON;
  if (code === 2) return isDay ? CLOUD_SUN : CLOUD_MOON;
  // Code 63 finds the rain row, whose second element is the pair. A code in no row, such as 3 or
  // an unknown one, gets the plain cloud.
  return GLYPHS.find(([codes]) => codes.includes(code))?.[1] ?? CLOUD;
}

interface WeatherGlyphProps {
  code: number;
  isDay?: boolean;
  size: number;
  ink: keyof Palette;
}

/**
 * Without isDay the daytime picture is drawn.
 */
export const WeatherGlyph = ({ code, isDay = true, size, ink }: WeatherGlyphProps) => (
  <Icon {...weatherGlyph(code, isDay)} size={size} ink={ink} />
);
