/*
 * Draws a short label on a coloured ground, either by itself or within a line of text. The inline
 * font size decides which: it sets the height, the words' size and the shift onto the line, while
 * a badge without it has fixed measures.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';

import type { Palette } from '@/foundation/theme/palettes';
import { useColors } from '@/foundation/theme/theme';

import { useBlockInks } from '../frame/use-block-inks';
import { CONTROL_TEXT_SCALE, type } from '../measures';
import type { BlockInks, Tone } from '../tones';

import { inLine, inlineFit } from './inline-fit';

interface Props {
  solid?: boolean;
  tone?: Tone;
  /** The font size of the text that it stands in; without it the badge stands by itself. */
  inline?: number;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

function fillOf({ solid, tone }: Props, colors: Palette, inks: BlockInks) {
  if (tone) {
    const { soft, ink } = inks.tones[tone];
    // The two colours of a tone change places: a solid badge has the ink as its ground, a plain
    // one has it for its words.
    return solid ? { back: ink, words: colors.surface } : { back: soft, words: ink };
  }
  return solid
    ? { back: colors.primary, words: colors.primaryForeground }
    : { back: colors.hover, words: colors.foregroundSoft };
}

function inlineWords(fontSize: number): TextStyle {
  // The 2 points taken off are the padding of 1 above and below in styles.inline. At font size 16
  // the badge is 15 high, so the line height is 13 and the words are 11.
  const lineHeight = inlineFit(fontSize) - 2;
  return { fontSize: Math.round(lineHeight * 0.85), lineHeight, fontWeight: '500' };
}

export function UiBadge(props: Props) {
  const { inline, style, children } = props;
  const fill = fillOf(props, useColors(), useBlockInks());
  const isInline = inline !== undefined;
  return (
    <View style={[isInline ? [inLine(inlineFit(inline), inline), styles.inline] : styles.block, { backgroundColor: fill.back }, style]}>
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={CONTROL_TEXT_SCALE}
        style={[isInline ? inlineWords(inline) : type.badge, styles.words, { color: fill.words }]}
      >
        {children}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  block: {
    height: 22,
    maxWidth: '100%',
    flexShrink: 0,
    alignSelf: 'flex-start',
    justifyContent: 'center',
    paddingHorizontal: 7,
    borderRadius: 7,
    borderCurve: 'continuous',
  },
  inline: { maxWidth: '100%', paddingHorizontal: 5, paddingVertical: 1, borderRadius: 5, borderCurve: 'continuous' },
  words: { fontVariant: ['tabular-nums'] },
});
