import { mixColors, palettes, withAlpha, type Scheme } from '@/foundation/theme/palettes';

/** The colours that parts of a block can be given, the same whatever accent the person has chosen. */
export const TONES = ['blue', 'orange', 'green', 'yellow', 'pink', 'purple', 'red'] as const;

export type Tone = (typeof TONES)[number];

interface ToneInks {
  tone: string;
  /** For words. */
  ink: string;
  glyph: string;
  /** Behind glyphs, badges and marked words. */
  soft: string;
  /** Behind whole callouts. */
  wash: string;
}

export interface BlockInks {
  /** Behind code, on tracks and rails, and on what is pressed. */
  hoverStrong: string;
  /** Under links and beside quotes. */
  ring: string;
  tones: Readonly<Record<Tone, ToneInks>>;
}

const BASES: Readonly<Record<Scheme, Record<Tone, string>>> = {
  light: {
    blue: '#2a78d6',
    orange: '#eb6834',
    green: '#1baf7a',
    yellow: '#eda100',
    pink: '#e87ba4',
    purple: '#6250d6',
    red: '#e34948',
  },
  dark: {
    blue: '#3987e5',
    orange: '#d95926',
    green: '#199e70',
    yellow: '#c98500',
    pink: '#d55181',
    purple: '#9085e9',
    red: '#e66767',
  },
};

function makeTone(tone: Tone, scheme: Scheme): ToneInks {
  const base = BASES[scheme][tone];
  const { foreground } = palettes[scheme];
  return {
    tone: base,
    ink: mixColors(base, foreground, 0.55),
    glyph: mixColors(base, foreground, 0.8),
    soft: withAlpha(base, 0.13),
    wash: withAlpha(base, 0.08),
  };
}

const tonesOf = (scheme: Scheme) =>
  Object.fromEntries(TONES.map((tone) => [tone, makeTone(tone, scheme)])) as Record<Tone, ToneInks>;

const INKS: Readonly<Record<Scheme, BlockInks>> = {
  light: { hoverStrong: 'rgba(0, 0, 0, 0.08)', ring: 'rgba(0, 0, 0, 0.18)', tones: tonesOf('light') },
  dark: { hoverStrong: 'rgba(255, 255, 255, 0.1)', ring: 'rgba(255, 255, 255, 0.24)', tones: tonesOf('dark') },
};

export const blockInks = (scheme: Scheme): BlockInks => INKS[scheme];

export const toneInks = (tone: Tone, scheme: Scheme): ToneInks => INKS[scheme].tones[tone];
