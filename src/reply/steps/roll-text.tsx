import { StyleSheet, Text, View } from 'react-native';
import Animated from 'react-native-reanimated';

import { PhaseText } from '@/controls/phase-text';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { EndText } from '@/platform/end-text';
import { saidAs } from '@/platform/said-as';

import { RollLetters, type LetterLook } from './roll-letters';
import { ROLL_IN } from './roll-motion';
import { useReach } from './use-reach';
import { useRoll } from './use-roll';

interface RollTextProps extends LetterLook {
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
    <View {...saidAs(text)} onLayout={onRoom} style={styles.line}>
      <PhaseText active={shimmer && text !== ''}>
        <View style={styles.words}>
          {/* Letters without room for all are only laid out, to tell when they fit. */}
          {!isReduced && <RollLetters letters={letters} onLayout={onWords} look={look} style={isCut && styles.unseen} />}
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
        <RollLetters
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

const styles = StyleSheet.create({
  line: { flexShrink: 1, minWidth: 0 },
  words: { flexShrink: 1, minWidth: 0, maxWidth: '100%' },
  unseen: { position: 'absolute', top: 0, left: 0, maxWidth: '100%', overflow: 'hidden', opacity: 0, pointerEvents: 'none' },
  leaving: { position: 'absolute', top: 0, left: 0, pointerEvents: 'none' },
});
