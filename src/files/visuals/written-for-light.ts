/** Tells pages that were written with only a light ground in mind: on a dark one they could not be read. */

const GREYS = '(?:slate|gray|zinc|neutral|stone)';
const DARK_VARIANT = /(?<![\w-])dark:/;

const LIGHT_ONLY = new RegExp(
  '(?<![\\w-])(?:bg-white|text-black|' +
    `(?:bg|text|border|divide|ring|outline|from|via|to|fill|stroke|decoration|placeholder)-${GREYS}-\\d{2,3})(?![\\w-])`,
);

export const writtenForLight = (source: string) => !DARK_VARIANT.test(source) && LIGHT_ONLY.test(source);

/** The page looks after light and dark itself. */
const OWN_SCHEMES =
  /prefers-color-scheme|(?<![\w-])dark:|\[data-theme|\.dark(?![\w-])|color-scheme\s*:\s*(?:light\s+)?dark/i;

const LIGHT_ONLY_PAGE = new RegExp(
  `(?<![\\w-])(?:bg-white|text-black|(?:bg|text)-${GREYS}-(?:50|100|200|500|600|700|800|900|950))(?![\\w-])`,
);

const DECLARATION = /(?:^|[\s;{"'])(color|fill|background(?:-color)?)\s*[:=]\s*(["']?[^;}"'!]*)/gi;

const LIGHT_GROUND = 0.9;
const DARK_INK = 0.35;

export function htmlWrittenForLight(page: string): boolean {
  if (OWN_SCHEMES.test(page)) return false;
  if (LIGHT_ONLY_PAGE.test(page)) return true;
  const usesTokens = page.includes('var(--korvu-');
  for (const [, property = '', value = ''] of page.matchAll(DECLARATION)) {
    if (/var\(/i.test(value)) continue;
    const lightness = neutralLightness(value.replace(/^["']/, ''));
    if (lightness === null) continue;
    const isGround = /^background/i.test(property);
    if (isGround ? lightness > LIGHT_GROUND && !usesTokens : lightness < DARK_INK) return true;
  }
  return false;
}

/** Channels further apart than this make a colour. */
const NEUTRAL_SPREAD = 24;

/** From 0 for black to 1 for white; null for what is coloured, or no colour value at all. */
function neutralLightness(value: string): number | null {
  const channels = channelsOf(value.toLowerCase().trim());
  if (!channels) return null;
  const [red, green, blue] = channels;
  if (Math.max(...channels) - Math.min(...channels) > NEUTRAL_SPREAD) return null;
  return (0.299 * red + 0.587 * green + 0.114 * blue) / 255;
}

type Channels = [number, number, number];

function channelsOf(value: string): Channels | null {
  const hex = /#([\da-f]{3,8})\b/.exec(value)?.[1];
  if (hex !== undefined) {
    if (hex.length === 5 || hex.length === 7) return null;
    const pairs = hex.length < 5 ? Array.from(hex, (digit) => digit + digit) : (hex.match(/../g) ?? []);
    return pairs.slice(0, 3).map((pair) => parseInt(pair, 16)) as Channels;
  }
  const call = /rgba?\(\s*(\d+)\D+(\d+)\D+(\d+)/.exec(value);
  if (call) return call.slice(1, 4).map(Number) as Channels;
  if (/^black\b/.test(value)) return [0, 0, 0];
  if (/^white\b/.test(value)) return [255, 255, 255];
  return null;
}
