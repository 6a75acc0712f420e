import { StyleSheet, useWindowDimensions, View, type StyleProp, type TextStyle } from 'react-native';

import { Breath } from '@/controls/shine/breath';
import type { Ground } from '@/controls/shine/ground';
import { DIM } from '@/controls/shine/paint-band';
import { useShineProgress } from '@/controls/shine/shine-progress';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { EdgeFade } from './edge-fade';
import { RollLetters, type LetterLook } from './roll-letters';
import { useReach } from './use-reach';
import { useRoll } from './use-roll';

/** How far the window reaches beyond the cut side, so that it cuts off only above and below. */
const BEYOND = 32;

interface RollBoxProps extends LetterLook {
  text: string;
  /** A new tone rolls the whole text, even when the words stay. */
  tone?: string;
  /** Lets the text breathe. */
  shimmer?: boolean;
  /** A text that is too long loses its start. */
  keepEnd?: boolean;
  /** What the text stands on. */
  ground?: Ground;
  /** Shows the rolling pieces only through a window as high as the letters. */
  clip?: boolean;
}

/** A rolling text that fades out where it has no room, for places in which an ellipsis would look like news. */
export function RollBox({ text, tone = '', shimmer = false, keepEnd = false, ground, clip = false, ...look }: RollBoxProps) {
  const { fontScale } = useWindowDimensions();
  const isReduced = useReducedMotion();
  const { cutTo, onRoom, onWords } = useReach();
  const { letters, leaving, count } = useRoll(text, tone, null);
  const progress = useShineProgress(shimmer && text !== '');
  const still = letters.map((letter) => ({ ...letter, motion: 'rest' as const, delayMs: 0 }));

  const words = (
    <EdgeFade
      accessible
      aria-label={text}
      cut={cutTo !== null}
      side={keepEnd ? 'start' : 'end'}
      ground={ground}
      style={styles.words}
    >
      <Breath progress={progress} strength={DIM}>
        <RollLetters letters={isReduced ? still : letters} look={look} onLayout={onWords} style={keepEnd && styles.packed} />
      </Breath>
      {leaving.length > 0 && !isReduced && <RollLetters key={count} letters={leaving} look={look} style={styles.leaving} />}
    </EdgeFade>
  );
  if (!clip) {
    return (
      <View onLayout={onRoom} style={styles.box}>
        {words}
      </View>
    );
  }
  const { top, bottom } = rollClipOf(look.style, fontScale, look.maxFontSizeMultiplier);
  const beyond = keepEnd ? { marginLeft: -BEYOND, paddingLeft: BEYOND } : { marginRight: -BEYOND, paddingRight: BEYOND };
  return (
    <View onLayout={onRoom} style={styles.box}>
      <View style={[styles.window, beyond, { marginTop: top, marginBottom: bottom }]}>
        <View style={{ marginTop: -top, marginBottom: -bottom }}>{words}</View>
      </View>
    </View>
  );
}

/** Of a font's size: the height of its lines, and the part of it above the tallest letters. */
const NATURAL_LINE = 1.193;
const ABOVE_LETTERS = 0.247;

/** The empty room above and below the letters of a line. */
function rollClipOf(style: StyleProp<TextStyle>, fontScale: number, maxFontScale = Infinity) {
  const { fontSize = 17, lineHeight } = StyleSheet.flatten(style) ?? {};
  const natural = NATURAL_LINE * fontSize;
  const leading = Math.max(0, ((lineHeight ?? natural) - natural) / 2);
  const scale = Math.min(fontScale, maxFontScale);
  return { top: Math.max(0, leading + ABOVE_LETTERS * fontSize - 1) * scale, bottom: leading * scale };
}

const styles = StyleSheet.create({
  box: { flexShrink: 1, minWidth: 0 },
  words: { alignSelf: 'flex-start', maxWidth: '100%', overflow: 'hidden' },
  packed: { justifyContent: 'flex-end' },
  window: { overflow: 'hidden' },
  leaving: { position: 'absolute', top: 0, left: 0, pointerEvents: 'none' },
});
