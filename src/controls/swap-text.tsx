import { useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle } from 'react-native';

import { usePictured } from '@/foundation/look/wallpaper';
import { easeOut, smoothOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { Fading } from './fading';
import { PhaseText } from './phase-text';
import { Breath } from './shine/breath';
import type { Ground } from './shine/ground';
import { DIM } from './shine/paint-band';
import { ShimmerBand } from './shine/shimmer';
import { useShineProgress } from './shine/shine-progress';
import { useSwap } from './use-swap';

const COME = { duration: 260, easing: smoothOut };
const GO = { duration: 160, easing: easeOut };
/** Wide enough for any line that was never measured. */
const ANY_WIDTH = 2000;
/** Browsers tell a width without its fraction, and words that miss half a point are cut. */
const ROUNDED_OFF = 1;
/** Keeps the height of a line without words, as browsers give blanks none. */
const NO_WORDS = '\u200B';

interface SwapTextProps {
  text: string;
  /** Marks the text as under way. */
  shimmer?: boolean;
  /** Lets a light run through the letters. */
  phase?: boolean;
  style?: StyleProp<TextStyle>;
  /** What the text stands on, for the shimmer. */
  ground?: Ground;
  maxFontSizeMultiplier?: number;
}

/** One line of text. When the text changes, the old words fade out in their place while the new ones fade in. */
export function SwapText({ text, shimmer = false, phase = false, style, ground, maxFontSizeMultiplier }: SwapTextProps) {
  const [width, setWidth] = useState(0);
  const isReduced = useReducedMotion();
  const { shown, leaving, count } = useSwap(text, width, isReduced);
  const isPictured = usePictured();
  const shimmers = shimmer && shown !== '' && !isReduced;
  const progress = useShineProgress(shimmers && isPictured);

  const line = { numberOfLines: 1, maxFontSizeMultiplier, style };
  const words = (
    <Fading key={`in-${count}`} to={1} timing={COME} still={count === 0 || isReduced}>
      <Text {...line}>{shown.trim() ? shown : NO_WORDS}</Text>
    </Fading>
  );

  return (
    <View style={styles.line} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <Breath progress={progress} strength={DIM} style={styles.words}>
        {phase ? <PhaseText active={shown !== ''}>{words}</PhaseText> : words}
        {leaving && leaving.shown !== '' && (
          <View key={`out-${count}`} aria-hidden style={[styles.leaving, { width: leaving.room ? leaving.room + ROUNDED_OFF : ANY_WIDTH }]}>
            <Fading to={0} timing={GO}>
              <Text {...line}>{leaving.shown}</Text>
            </Fading>
          </View>
        )}
        {shimmers && <ShimmerBand ground={ground} />}
      </Breath>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexShrink: 1, minWidth: 0 },
  words: { alignSelf: 'flex-start', maxWidth: '100%' },
  leaving: { position: 'absolute', top: 0, left: 0 },
});
