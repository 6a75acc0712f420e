/*
 * Reads the attributes that set words into one `TextSetting`. Size, weight, alignment and font are
 * looked up in tables and merged into a single style, while tone, ink and line limit stay apart
 * for the caller to apply. A word that its table doesn't hold adds nothing to the style.
 */
import type { TextStyle } from 'react-native';

import { serif } from '@/foundation/theme/tokens';
import { MONO } from '@/foundation/theme/mono';

import { attr, flag, toneOf } from './attributes';
import type { Tone } from './tones';
import type { Attributes } from './ui-node';

/** The attributes that set words. */

type Sizes = ReadonlyMap<string, TextStyle>;

const TEXT_SIZES: Sizes = new Map<string, TextStyle>([
  ['xs', { fontSize: 13, lineHeight: 18 }],
  ['sm', { fontSize: 15, lineHeight: 20 }],
  ['md', { fontSize: 16, lineHeight: 22 }],
  ['lg', { fontSize: 18, lineHeight: 25 }],
  ['xl', { fontSize: 22, lineHeight: 28, letterSpacing: -0.2 }],
  ['2xl', { fontSize: 28, lineHeight: 34, letterSpacing: -0.4 }],
  ['3xl', { fontSize: 36, lineHeight: 42, letterSpacing: -0.7 }],
]);

/**
 * There is no 'xs' here, so an element that asks for it with these sizes gets no font size from
 * the table.
 */
export const HEADING_SIZES: Sizes = new Map<string, TextStyle>([
  ['sm', { fontSize: 15, lineHeight: 20 }],
  ['md', { fontSize: 17, lineHeight: 23 }],
  ['lg', { fontSize: 20, lineHeight: 26, letterSpacing: -0.2 }],
  ['xl', { fontSize: 24, lineHeight: 30, letterSpacing: -0.35 }],
  ['2xl', { fontSize: 30, lineHeight: 36, letterSpacing: -0.6 }],
  ['3xl', { fontSize: 38, lineHeight: 44, letterSpacing: -0.9 }],
]);

type Words = ReadonlyMap<string, TextStyle>;

const WEIGHTS: Words = new Map<string, TextStyle>([
  ['normal', { fontWeight: '400' }],
  ['regular', { fontWeight: '400' }],
  ['medium', { fontWeight: '500' }],
  ['semibold', { fontWeight: '600' }],
  ['bold', { fontWeight: '700' }],
]);

const ALIGNMENTS: Words = new Map<string, TextStyle>([
  ['left', { textAlign: 'left' }],
  ['start', { textAlign: 'left' }],
  ['center', { textAlign: 'center' }],
  ['right', { textAlign: 'right' }],
  ['end', { textAlign: 'right' }],
  ['justify', { textAlign: 'justify' }],
]);

const FONTS: Words = new Map<string, TextStyle>([
  ['serif', { fontFamily: serif }],
  ['mono', { fontFamily: MONO }],
]);

export interface TextSetting {
  style: TextStyle;
  tone?: Tone;
  /** A shade of the foreground, in place of a tone. */
  ink?: 'muted' | 'soft';
  /** The most lines that the words may take. */
  lines?: number;
}

interface Options {
  /** For an element that names none. */
  size?: string;
  sizes?: Sizes;
}

export function textSetting(attrs: Attributes, { size, sizes = TEXT_SIZES }: Options = {}): TextSetting {
  const tone = attrs.get('tone');
  // 'muted' and 'soft' count as inks only when written under `tone`; under `color` they leave
  // `ink` undefined.
  const ink = tone === 'muted' || tone === 'soft' ? tone : undefined;
  // A missing attribute gives NaN, which fails both comparisons below and so sets no limit.
  // Numbers outside 1 to 6 are dropped, not clamped: "3" limits to three lines, "9" to none.
  const lines = Number.parseInt(attrs.get('lines') ?? '', 10);
  // A missing attribute is looked up as '', which no table has as a key.
  const wordOf = (words: Words, name: string) => words.get(attrs.get(name) ?? '');
  // A written size wins even when it is unknown: then no size is set and the caller's default
  // isn't used. Without one, muted words take 'sm' ahead of that default, so a muted element with
  // a default of 'xl' gets 15 points.
  return {
    style: {
      ...sizes.get(attrs.get('size') ?? (ink === 'muted' ? 'sm' : (size ?? ''))),
      ...wordOf(WEIGHTS, 'weight'),
      ...wordOf(ALIGNMENTS, 'align'),
      ...wordOf(FONTS, 'font'),
      ...(flag(attrs, 'italic') && { fontStyle: 'italic' }),
    },
    tone: toneOf(attr(attrs, 'tone', 'color')),
    ink,
    lines: lines >= 1 && lines <= 6 ? lines : undefined,
  };
}

/** Whether the element says anything about how its words are set. */
export const setsText = (attrs: Attributes) =>
  ['size', 'weight', 'align', 'font', 'italic', 'tone', 'color'].some((name) => attrs.has(name));
