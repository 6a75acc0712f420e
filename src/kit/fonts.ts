/*
 * Turns a text style or a point size, with an optional weight and design, into one font record of
 * numbers and flags. Names are looked up in two fixed tables, and unknown ones fall back instead
 * of failing. The two ready fonts at the end are built when the module loads.
 */
import type { TextStyle } from 'react-native';

export interface KitFont {
  size: number;
  lineHeight: number;
  weight?: Weight;
  monospaced: boolean;
  serif: boolean;
}

type Weight = Extract<TextStyle['fontWeight'], string>;

/**
 * The values are strings as React Native takes them; ultraLight and thin share one.
 */
const FONT_WEIGHTS = {
  ultraLight: '200',
  thin: '200',
  light: '300',
  regular: '400',
  medium: '500',
  semibold: '600',
  bold: '700',
  heavy: '800',
  black: '900',
} as const satisfies Record<string, Weight>;

interface Face {
  size: number;
  lineHeight: number;
  weight?: Weight;
}

const TEXT_STYLES = {
  largeTitle: { size: 34, lineHeight: 41, weight: '700' },
  title: { size: 28, lineHeight: 34 },
  title2: { size: 22, lineHeight: 28 },
  title3: { size: 20, lineHeight: 25 },
  headline: { size: 17, lineHeight: 22, weight: '600' },
  body: { size: 17, lineHeight: 22 },
  callout: { size: 16, lineHeight: 21 },
  subheadline: { size: 15, lineHeight: 20 },
  footnote: { size: 13, lineHeight: 18 },
  caption: { size: 12, lineHeight: 16 },
  caption2: { size: 11, lineHeight: 13 },
} as const satisfies Record<string, Face>;

export interface FontFields {
  size?: number;
  textStyle?: keyof typeof TEXT_STYLES;
  weight?: keyof typeof FONT_WEIGHTS;
  design?: 'default' | 'monospaced' | 'serif' | 'rounded';
}

/**
 * Looks only at the table's own entries, so a name such as "constructor" gives undefined and not
 * something inherited from Object.
 */
const own = <Table extends object>(table: Table, name: string | undefined): Table[keyof Table] | undefined =>
  name !== undefined && Object.hasOwn(table, name) ? table[name as keyof Table] : undefined;

/** Names that are in no table fall back to the body font and to the weight of the text style. */
export function fontOf({ size, textStyle, weight, design }: FontFields): KitFont {
  // A size wins over a text style, and its line height is 1.3 times as much: 20 gives 26. A size
  // of 0 counts as none. Sized fonts have no weight unless one is named, while headline keeps its
  // 600.
  const face: Face = size ? { size, lineHeight: Math.round(1.3 * size) } : (own(TEXT_STYLES, textStyle) ?? TEXT_STYLES.body);
  return {
    ...face,
    weight: own(FONT_WEIGHTS, weight) ?? face.weight,
    monospaced: design === 'monospaced',
    serif: design === 'serif',
  };
}

/**
 * No fields at all give the body face: 17 on 22, with no weight.
 */
export const BODY_FONT = fontOf({});
export const FOOTNOTE_FONT = fontOf({ textStyle: 'footnote' });
