/*
 * Draws glyphs in the colours of blocks, from a known icon pair or from a name. Names are looked
 * up with glyphFor, and one without a glyph draws nothing, so callers that leave room for it can
 * ask hasGlyph first.
 */
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { glyphFor } from '@/foundation/glyphs/glyph-for';
import { Icon, type IconPair } from '@/foundation/icon';
import type { Palette } from '@/foundation/theme/palettes';

import { useToneStrings } from '../frame/use-block-inks';
import type { Tone } from '../tones';

interface Look {
  size: number;
  tone?: Tone;
  /** Without a tone. */
  ink?: keyof Palette;
  style?: StyleProp<ViewStyle>;
}

export function ToneGlyph({ glyph, size, tone, ink = 'foregroundSoft', style }: Look & { glyph: IconPair }) {
  const inks = useToneStrings();
  // A tone goes before ink: with both given, the ink is ignored.
  const color = tone ? { color: inks.tone(tone).glyph } : { ink };
  return <Icon {...glyph} {...color} size={size} style={style} />;
}

/** The glyph of a name that a reply gives. Most names have one; the others draw nothing. */
export function UiGlyph({ name, ...look }: Look & { name: string | undefined }) {
  const glyph = glyphFor(name);
  return glyph ? <ToneGlyph {...look} glyph={glyph} /> : null;
}

export const hasGlyph = (name: string | undefined) => glyphFor(name) !== undefined;

/** The side of a glyph's tile. */
export const TILE = 34;

export function UiGlyphTile({ name, tone }: { name: string | undefined; tone: Tone }) {
  // Called before the early return, because React needs the same hooks in the same order each
  // time, also when the name has no glyph.
  const inks = useToneStrings();
  const glyph = glyphFor(name);
  // Without a glyph the tile goes too, so no empty coloured square is left.
  if (!glyph) return null;
  return (
    <View style={[styles.tile, { backgroundColor: inks.tone(tone).soft }]}>
      <ToneGlyph glyph={glyph} size={19} tone={tone} />
    </View>
  );
}

const styles = StyleSheet.create({
  tile: {
    width: TILE,
    height: TILE,
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 9,
    borderCurve: 'continuous',
  },
});
