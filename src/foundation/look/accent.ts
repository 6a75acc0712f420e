import { createJsonPref, createPref } from '../prefs';
import { record } from '../readers';
import { useStore } from '../store';
import type { Scheme } from '../theme/palettes';

/** A colour without its lightness: a hue angle in degrees and a chroma, as in OKLCH. */
export interface HueChroma {
  h: number;
  c: number;
}

/** What a picture says about colour: its most telling one and its average. */
export interface PicturePalette {
  accent: HueChroma;
  ground: HueChroma;
}

/** The colours that a coloured accent gives to buttons and the like. */
interface Ink {
  primary: string;
  pressed: string;
  foreground: string;
}

/** The inks by name, in the order in which a hue between two of them is decided. */
const COLORED = {
  cherry: {
    label: 'Cherry',
    hue: 25,
    light: { primary: '#c92f33', pressed: '#de4544', foreground: '#fff8f7' },
    dark: { primary: '#ff9189', pressed: '#ffa199', foreground: '#340f0e' },
  },
  tangerine: {
    label: 'Tangerine',
    hue: 57,
    light: { primary: '#c66000', pressed: '#da720d', foreground: '#fff8f1' },
    dark: { primary: '#ffa659', pressed: '#ffb769', foreground: '#361900' },
  },
  honey: {
    label: 'Honey',
    hue: 87,
    light: { primary: '#d4a73e', pressed: '#e4b750', foreground: '#312100' },
    dark: { primary: '#efca61', pressed: '#fcd76f', foreground: '#2f2200' },
  },
  meadow: {
    label: 'Meadow',
    hue: 150,
    light: { primary: '#33854a', pressed: '#46975b', foreground: '#f6fcf7' },
    dark: { primary: '#7cd591', pressed: '#8ce6a0', foreground: '#04270f' },
  },
  lagoon: {
    label: 'Lagoon',
    hue: 195,
    light: { primary: '#008384', pressed: '#179696', foreground: '#f3fcfc' },
    dark: { primary: '#57d4d4', pressed: '#69e4e4', foreground: '#002627' },
  },
  ocean: {
    label: 'Ocean',
    hue: 250,
    light: { primary: '#0f74c5', pressed: '#2b87d9', foreground: '#f5fbff' },
    dark: { primary: '#7abdff', pressed: '#89cdff', foreground: '#081e33' },
  },
  grape: {
    label: 'Grape',
    hue: 295,
    light: { primary: '#7550c2', pressed: '#8763d6', foreground: '#faf9ff' },
    dark: { primary: '#bda6ff', pressed: '#cdb6ff', foreground: '#1f1636' },
  },
  flamingo: {
    label: 'Flamingo',
    hue: 352,
    light: { primary: '#ca4383', pressed: '#df5795', foreground: '#fff7fa' },
    dark: { primary: '#fc9ac9', pressed: '#ffaada', foreground: '#331123' },
  },
} as const;

type ColoredAccent = keyof typeof COLORED;

/** The accent that the theme draws with; `graphite` is the palette's own black and white. */
export type ResolvedAccent = 'graphite' | ColoredAccent;

/** What can be chosen: `auto` follows the wallpaper, `custom` a colour of one's own. */
export type Accent = ResolvedAccent | 'auto' | 'custom';

interface AccentOption {
  value: Accent;
  label: string;
  ink: Readonly<Record<Scheme, Ink>> | null;
}

const COLORED_ACCENTS = Object.keys(COLORED) as ColoredAccent[];

const AUTO: AccentOption = { value: 'auto', label: 'Auto', ink: null };

export const ACCENT_OPTIONS: readonly AccentOption[] = [
  AUTO,
  { value: 'graphite', label: 'Graphite', ink: null },
  ...COLORED_ACCENTS.map((value) => {
    const { label, light, dark } = COLORED[value];
    return { value, label, ink: { light, dark } };
  }),
  { value: 'custom', label: 'Custom', ink: null },
];

export const DEFAULT_ACCENT: Accent = 'auto';
const DEFAULT_CUSTOM_ACCENT: HueChroma = { h: 250, c: 0.15 };

export const isAccent = (value: unknown): value is Accent => ACCENT_OPTIONS.some((option) => option.value === value);

export const accentOption = (value: unknown): AccentOption =>
  ACCENT_OPTIONS.find((option) => option.value === value) ?? AUTO;

/** A hue and chroma out of stored data, or null. */
export function readHueChroma(value: unknown): HueChroma | null {
  const { h, c } = record(value) ?? {};
  return typeof h === 'number' && typeof c === 'number' ? { h, c } : null;
}

export function readPicturePalette(value: unknown): PicturePalette | null {
  const accent = readHueChroma(record(value)?.accent);
  const ground = readHueChroma(record(value)?.ground);
  return accent && ground ? { accent, ground } : null;
}

export const accentPref = createPref<Accent>('accent', DEFAULT_ACCENT, isAccent);
export const customAccentPref = createJsonPref<HueChroma | null>('custom-accent', null, readHueChroma);
/** The palette of the wallpaper's picture. */
export const palettePref = createJsonPref<PicturePalette | null>('picture-palette', null, readPicturePalette);

/** Below this chroma a colour is taken for a grey. */
const LEAST_CHROMA = 0.035;

function hueGap(a: number, b: number) {
  const gap = Math.abs(a - b) % 360;
  return Math.min(gap, 360 - gap);
}

function nearestAccent(color: HueChroma | null | undefined): ResolvedAccent {
  if (!color || color.c < LEAST_CHROMA) return 'graphite';
  const gapTo = (accent: ColoredAccent) => hueGap(COLORED[accent].hue, color.h);
  return COLORED_ACCENTS.reduce((nearest, accent) => (gapTo(accent) < gapTo(nearest) ? accent : nearest));
}

export function resolveAccent(
  choice: Accent,
  palette: PicturePalette | null,
  customAccent: HueChroma | null,
): ResolvedAccent {
  if (choice === 'auto') return nearestAccent(palette?.accent);
  if (choice === 'custom') return nearestAccent(customAccent ?? DEFAULT_CUSTOM_ACCENT);
  return choice;
}

/** The accent as chosen, not resolved. */
export const useAccent = () => useStore(accentPref);
