import { memo } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import Animated from 'react-native-reanimated';

import type { Letter } from './roll';
import { ROLL_IN, ROLL_OUT } from './roll-motion';

const MOTIONS = { rest: null, spacer: { opacity: 0 }, in: ROLL_IN, out: ROLL_OUT };

interface RollLetterProps extends Omit<Letter, 'key'> {
  style?: StyleProp<TextStyle>;
  maxFontSizeMultiplier?: number;
}

/** One piece of a rolling text. */
export const RollLetter = memo(function RollLetter({ text, motion, delayMs, style, ...scale }: RollLetterProps) {
  return (
    <Animated.Text {...scale} numberOfLines={1} style={[style, MOTIONS[motion], delayMs > 0 && { animationDelay: delayMs }]}>
      {/* A browser drops plain blanks at the ends of a text. */}
      {text.replace(/\s/g, '\u00a0')}
    </Animated.Text>
  );
});
