import { memo } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewProps } from 'react-native';
import Animated from 'react-native-reanimated';

import type { Letter } from './roll';
import { ROLL_IN, ROLL_OUT } from './roll-motion';

/** How the letters of a rolling text are set. */
export interface LetterLook {
  style?: StyleProp<TextStyle>;
  maxFontSizeMultiplier?: number;
}

interface RollLettersProps extends Pick<ViewProps, 'onLayout' | 'style'> {
  letters: readonly Letter[];
  look: LetterLook;
  /** Ends in an ellipsis when it has no room. */
  shrinks?: boolean;
}

/** The pieces of a rolling text in a row. `onLayout` tells how wide they are, whatever room there is. */
export function RollLetters({ letters, look, onLayout, style, shrinks = false }: RollLettersProps) {
  return (
    <View aria-hidden style={[styles.room, style]}>
      <View onLayout={onLayout} style={shrinks ? styles.shrinking : styles.row}>
        {letters.map(({ key, ...letter }) => (
          <RollLetter key={key} {...letter} {...look} />
        ))}
      </View>
    </View>
  );
}

const MOTIONS = { rest: null, spacer: { opacity: 0 }, in: ROLL_IN, out: ROLL_OUT };

/** Memoized: a change draws only the pieces that it moves. */
const RollLetter = memo(function RollLetter({ text, motion, delayMs, style, ...scale }: Omit<Letter, 'key'> & LetterLook) {
  return (
    <Animated.Text {...scale} numberOfLines={1} style={[style, MOTIONS[motion], delayMs > 0 && { animationDelay: delayMs }]}>
      {/* A browser drops plain blanks at the ends of a text. */}
      {text.replace(/\s/g, '\u00a0')}
    </Animated.Text>
  );
});

const styles = StyleSheet.create({
  room: { flexDirection: 'row' },
  row: { flexDirection: 'row', flexShrink: 0 },
  shrinking: { flexShrink: 1, minWidth: 0 },
});
