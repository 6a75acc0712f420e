import { useEffect, useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle } from 'react-native';
import { Easing } from 'react-native-reanimated';

import { usePictured } from '@/foundation/look/wallpaper';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { Fading } from './fading';
import { PhaseText } from './phase-text';
import { Breath } from './shine/breath';
import type { Ground } from './shine/ground';
import { DIM } from './shine/paint-band';
import { ShimmerBand } from './shine/shimmer';
import { useShineProgress } from './shine/shine-progress';

const COME = { duration: 260, easing: Easing.bezier(0.22, 1, 0.36, 1) };
const GO = { duration: 160, easing: Easing.bezier(0, 0, 0.58, 1) };
/** The old words have faded by then. */
const GONE_MS = 180;
/** Wide enough for any line that was never measured. */
const ANY_WIDTH = 2000;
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
        {leaving && (
          <View key={`out-${count}`} aria-hidden style={[styles.leaving, { width: leaving.width || ANY_WIDTH }]}>
            <Fading to={0} timing={GO}>
              <Text {...line}>{leaving.text}</Text>
            </Fading>
          </View>
        )}
        {shimmers && <ShimmerBand ground={ground} />}
      </Breath>
    </View>
  );
}

interface Swap {
  shown: string;
  /** The words before, and the width that they were cut to. */
  leaving: { text: string; width: number } | null;
  /** How often the words have changed. */
  count: number;
}

/** The shown text, and for a moment after each change also the one before it. */
function useSwap(text: string, width: number, isReduced: boolean): Swap {
  const [swap, setSwap] = useState<Swap>({ shown: text, leaving: null, count: 0 });
  if (text !== swap.shown) {
    const leaving = swap.shown && !isReduced ? { text: swap.shown, width } : null;
    setSwap({ shown: text, leaving, count: swap.count + 1 });
  }

  const { leaving } = swap;
  useEffect(() => {
    if (!leaving) return;
    const timer = setTimeout(() => setSwap((now) => ({ ...now, leaving: null })), GONE_MS);
    return () => clearTimeout(timer);
  }, [leaving]);

  return swap;
}

const styles = StyleSheet.create({
  line: { flexShrink: 1, minWidth: 0 },
  words: { alignSelf: 'flex-start', maxWidth: '100%' },
  leaving: { position: 'absolute', top: 0, left: 0 },
});
