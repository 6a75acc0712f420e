import { useEffect, useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type TextStyle, type ViewProps } from 'react-native';
import Animated from 'react-native-reanimated';

import { PhaseText } from '@/controls/phase-text';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { EndText } from '@/platform/end-text';

import { firstRoll, nextRoll, type Letter, type Roll } from './roll';
import { RollLetter } from './roll-letter';
import { LEAVE_MS, ROLL_IN } from './roll-motion';
import { useReach } from './use-reach';

/** By then the last piece has left: it starts up to 120 ms late. */
const GONE_MS = LEAVE_MS + 120 + 40;

interface Look {
  style?: StyleProp<TextStyle>;
  maxFontSizeMultiplier?: number;
}

interface RollTextProps extends Look {
  text: string;
  /** A new tone rolls the whole text, even when the words stay. */
  tone?: string;
  /** Lets a light run through the letters. */
  shimmer?: boolean;
  /** A text that is too long loses its start. */
  keepEnd?: boolean;
}

/**
 * One line of text whose words roll: what changes moves up and out piece by piece while the new words follow from
 * below, and the start that old and new words share stands still.
 */
export function RollText({ text, tone = '', shimmer = false, keepEnd = false, ...look }: RollTextProps) {
  const isReduced = useReducedMotion();
  const { cutTo, onRoom, onWords } = useReach();
  const { letters, leaving, leavingWidth, count } = useRoll(text, tone, cutTo);
  const isCut = cutTo !== null;
  const Line = keepEnd ? EndText : Text;

  return (
    <View accessible aria-label={text} onLayout={onRoom} style={styles.line}>
      <PhaseText active={shimmer && text !== ''}>
        <View style={styles.words}>
          {/* Letters without room for all are only laid out, to tell when they fit. */}
          {!isReduced && <Letters letters={letters} onLayout={onWords} look={look} style={isCut && styles.unseen} />}
          {/* Unseen while the letters are shown, this is what a screen reader finds in a browser. */}
          <View style={isCut || isReduced ? styles.words : styles.unseen}>
            <Animated.View key={count} style={count > 0 && !isReduced && ROLL_IN}>
              <Line {...look} numberOfLines={1}>
                {text}
              </Line>
            </Animated.View>
          </View>
        </View>
      </PhaseText>
      {leaving.length > 0 && !isReduced && (
        <Letters
          key={count}
          letters={leaving}
          look={look}
          shrinks={leavingWidth !== null}
          style={[styles.leaving, leavingWidth !== null && { width: leavingWidth }]}
        />
      )}
    </View>
  );
}

interface LettersProps extends Pick<ViewProps, 'onLayout' | 'style'> {
  letters: readonly Letter[];
  look: Look;
  /** Ends in an ellipsis when it has no room. */
  shrinks?: boolean;
}

function Letters({ letters, look, onLayout, style, shrinks = false }: LettersProps) {
  return (
    <View aria-hidden style={[styles.letters, style]}>
      <View onLayout={onLayout} style={shrinks ? styles.words : styles.row}>
        {letters.map(({ key, ...letter }) => (
          <RollLetter key={key} {...letter} {...look} />
        ))}
      </View>
    </View>
  );
}

/** The present text in pieces, and for a moment after each change also the one before it. */
function useRoll(text: string, tone: string, cutTo: number | null): Roll {
  const [roll, setRoll] = useState(() => firstRoll(text, tone));
  if (text !== roll.text || tone !== roll.tone) setRoll(nextRoll(roll, text, tone, cutTo));

  const { leaving } = roll;
  useEffect(() => {
    if (leaving.length === 0) return;
    const timer = setTimeout(() => setRoll((now) => ({ ...now, leaving: [] })), GONE_MS);
    return () => clearTimeout(timer);
  }, [leaving]);
  return roll;
}

const styles = StyleSheet.create({
  line: { flexShrink: 1, minWidth: 0 },
  words: { flexShrink: 1, minWidth: 0, maxWidth: '100%' },
  letters: { flexDirection: 'row' },
  /** As wide as its letters, whatever room there is. */
  row: { flexDirection: 'row', flexShrink: 0 },
  unseen: { position: 'absolute', top: 0, left: 0, maxWidth: '100%', overflow: 'hidden', opacity: 0, pointerEvents: 'none' },
  leaving: { position: 'absolute', top: 0, left: 0, pointerEvents: 'none' },
});
