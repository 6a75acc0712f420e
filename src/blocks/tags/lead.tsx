/*
 * Picks the one mark that a list row begins with, in a fixed order: a place number, a picture, a
 * toned tile, and last a plain glyph. The first that applies wins, so a numbered row shows neither
 * its picture nor its icon.
 */
import { StyleSheet, Text, View } from 'react-native';

import { useColors } from '@/foundation/theme/theme';

import { useBlockInks } from '../frame/use-block-inks';
import { UiGlyph, UiGlyphTile } from '../pieces/glyph';
import { PictureFrame } from '../pieces/pictures';
import type { Tone } from '../tones';

interface Props {
  /** In an ordered list, else 0. */
  place: number;
  picture?: string;
  /** Describes the picture. */
  title?: string;
  icon?: string;
  /**
   * Colours the number where there is a place. Without a place or a picture, it turns the plain
   * glyph into a tile.
   */
  tone?: Tone;
}

/** The mark that a row of a list begins with. */
export function Lead({ place, picture, title = '', icon, tone }: Props) {
  if (place > 0) return <Place place={place} tone={tone} />;
  if (picture) return <PictureFrame src={picture} alt={title} radius={9} style={styles.picture} />;
  if (tone) return <UiGlyphTile name={icon} tone={tone} />;
  return <UiGlyph name={icon} size={18} style={styles.glyph} />;
}

/**
 * The box is fixed at 22 points, so the number in it is kept from growing with the phone's text
 * size and spilling over.
 */
function Place({ place, tone }: { place: number; tone?: Tone }) {
  const { hover, foregroundSoft } = useColors();
  const inks = useBlockInks();
  // Without a tone the number takes neutral theme colours.
  const { soft, ink } = tone ? inks.tones[tone] : { soft: hover, ink: foregroundSoft };
  return (
    <View style={[styles.place, { backgroundColor: soft }]}>
      <Text allowFontScaling={false} style={[styles.number, { color: ink }]}>
        {place}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  picture: { width: 40, height: 40, flexShrink: 0 },
  glyph: { marginTop: 1 },
  place: {
    width: 22,
    height: 22,
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 7,
    borderCurve: 'continuous',
  },
  number: { fontSize: 12, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
