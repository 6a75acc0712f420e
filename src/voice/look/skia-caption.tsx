/*
 * Draws the caption on a GPU canvas as one moving strip of words. The strip is painted twice,
 * sharp and blurred, and two opposite gradient masks let the sharp copy through in the middle and
 * the blurred one outside it. useCaptionStrip supplies the words and the shared values that move
 * and fade the line, while a word animates its own light and leaving.
 */
import { memo, useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDerivedValue, useSharedValue, withTiming } from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';
import { duration, ease } from '@/foundation/motion';
import { useColors } from '@/foundation/theme/theme';
import { loadSkia } from '@/platform/skia';

import type { PlacedWord } from './caption-placement';
import { CAPTION, type CaptionProps, type CaptionSize } from './caption-sizes';
import { PlainCaption } from './plain-caption';
import { useCaptionStrip } from './use-caption-strip';

// This module is loaded only where there is a GPU canvas.
const { Blur, Canvas, Group, interpolateColors, LinearGradient, matchFont, Paint, Rect, Text, vec } = loadSkia();

/**
 * The masks use the alpha of these two and ignore their colour.
 */
const CLEAR = 'rgba(0, 0, 0, 0)';
const OPAQUE = 'black';
/** The share of the line at each side in which words fade away. */
const EDGE = 0.18;
const LEAVE = { duration: 200, easing: ease };
const LIGHT = { duration: duration.fast, easing: ease };

function captionFont(size: CaptionSize) {
  const { font: fontSize, height } = CAPTION[size];
  const font = matchFont({ fontSize, fontWeight: '500' });
  // Adds up the widths of single glyphs, the same font that draws the word, so places and drawing
  // agree.
  const measure = (text: string) => font.getGlyphWidths(font.getGlyphIDs(text)).reduce((sum, width) => sum + width, 0);
  // Skia counts upwards as negative, so the ascent is below zero. With a height of 30, an ascent
  // of -16 and a descent of 4, the baseline comes to (30 - 20) / 2 + 16 = 21, which centres the
  // text.
  const { ascent, descent } = font.getMetrics();
  return {
    font,
    measure,
    space: measure(' '),
    // Glyph 0 stands for a character the font doesn't have.
    knows: (text: string) => !font.getGlyphIDs(text).includes(0),
    baseline: (height - (descent - ascent)) / 2 - ascent,
  };
}

/** What is being said, as a line that glides past: sharp and lit in the middle, blurred further out. */
export function SkiaCaption({ width, running, size = 'large', onShowing }: CaptionProps) {
  // Both sizes are made once and kept, so the font objects stay the same between renders and don't
  // defeat the memo of Word.
  const [fonts] = useState(() => ({ large: captionFont('large'), small: captionFont('small') }));
  const font = fonts[size];
  // Runs before the fallback below and already has onShowing, so PlainCaption isn't given it there
  // and the owner isn't told twice.
  const { words, isKnown, lit, shown, shift } = useCaptionStrip({ font, width, running, onShowing });
  const { height, band, soft, blur } = CAPTION[size];
  const moved = useDerivedValue(() => [{ translateX: shift.get() }]);

  // The canvas draws with one font, and not every script is in it.
  if (!isKnown) return <PlainCaption width={width} running={running} size={size} />;

  const strip = (
    <Group transform={moved}>
      {words.map(({ id, text, left, leaving }) => (
        <Word key={id} font={font} text={text} left={left} leaving={leaving} lit={id === lit && !leaving} />
      ))}
    </Group>
  );
  // Shares of the width, from left to right. With a width of 300, a band of 60 and a soft edge of
  // 40 they are 50, 90, 210 and 250 over 300. On a line narrower than the band the raw shares
  // would leave 0 to 1.
  const stops = [-band - soft, -band, band, band + soft].map((from) => clamp((width / 2 + from) / width));
  const box = { width, height };
  return (
    <View aria-hidden style={[styles.line, box]}>
      <Canvas style={box}>
        <Group layer={<Paint opacity={shown} />}>
          <Masked {...box} stops={stops} colors={[CLEAR, OPAQUE, OPAQUE, CLEAR]}>
            {strip}
          </Masked>
          <Masked {...box} stops={stops} colors={[OPAQUE, CLEAR, CLEAR, OPAQUE]}>
            <Group
              layer={
                <Paint>
                  <Blur blur={blur} />
                </Paint>
              }
            >
              {strip}
            </Group>
          </Masked>
          <Mask {...box} stops={[0, EDGE, 1 - EDGE, 1]} colors={[CLEAR, OPAQUE, OPAQUE, CLEAR]} />
        </Group>
      </Canvas>
    </View>
  );
}

interface MaskProps {
  width: number;
  height: number;
  /**
   * Pairs with colors by index and must not decrease.
   */
  stops: number[];
  colors: string[];
}

/** Keeps of its layer what lies under the opaque part of a gradient. */
const Mask = ({ width, height, stops, colors }: MaskProps) => (
  <Rect x={0} y={0} width={width} height={height} blendMode="dstIn">
    <LinearGradient start={vec(0, 0)} end={vec(width, 0)} positions={stops} colors={colors} />
  </Rect>
);

/**
 * The layer gives the children a surface of their own. Without it the mask would also cut into
 * what was drawn before them.
 */
const Masked = ({ children, ...mask }: MaskProps & { children: ReactNode }) => (
  <Group layer>
    {children}
    <Mask {...mask} />
  </Group>
);

interface WordProps extends Pick<PlacedWord, 'text' | 'left' | 'leaving'> {
  font: ReturnType<typeof captionFont>;
  lit: boolean;
}

/**
 * The strip moves through a shared transform, so gliding renders no word; a word renders again
 * when its own props or the theme change.
 */
const Word = memo(function Word({ font: { font, baseline }, text, left, leaving, lit }: WordProps) {
  const { foreground, foregroundMuted } = useColors();
  // Starts unlit, so a word that arrives already lit still brightens gradually.
  const light = useSharedValue(0);
  const opacity = useSharedValue(1);
  useEffect(() => light.set(withTiming(lit ? 1 : 0, LIGHT)), [light, lit]);
  useEffect(() => {
    // One way: nothing brings the opacity back, so a word that has left needs a new id to be seen
    // again.
    if (leaving) opacity.set(withTiming(0, LEAVE));
  }, [leaving, opacity]);
  const color = useDerivedValue(() => interpolateColors(light.get(), [0, 1], [foregroundMuted, foreground]));
  return <Text x={left} y={baseline} text={text} font={font} color={color} opacity={opacity} />;
});

const styles = StyleSheet.create({ line: { pointerEvents: 'none' } });
