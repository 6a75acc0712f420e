/*
 * Draws one answer of a quiz as a radio button, plain at first and marked once the quiz is
 * answered. It keeps no quiz state: the flags come from the parent, a mark is worked out from
 * them, and the mark's tone then colours ground, text and glyph together. With glass the ground is
 * a GlassSurface holding a wash for the press; without it, the Pressable's own background does
 * that work.
 */
import IconCircleCheckFilled from '@tabler/icons-react-native/IconCircleCheckFilled';
import IconCircleXFilled from '@tabler/icons-react-native/IconCircleXFilled';
import { Pressable, StyleSheet, Text } from 'react-native';
import Animated from 'react-native-reanimated';

import { radioState } from '@/controls/chosen-state';
import { GlassSurface } from '@/controls/glass-surface';
import { usePressWash } from '@/foundation/press';
import { useColors } from '@/foundation/theme/theme';
import { choiceKeys } from '@/platform/choice-keys';
import { HAS_GLASS } from '@/platform/glass';

import { useBlockInks } from '../frame/use-block-inks';
import { TAP } from '../measures';
import { ToneGlyph } from '../pieces/glyph';

const RIGHT = { tone: 'green', glyph: { sf: 'checkmark.circle.fill', fallback: IconCircleCheckFilled } } as const;
const WRONG = { tone: 'red', glyph: { sf: 'xmark.circle.fill', fallback: IconCircleXFilled } } as const;

interface Props {
  label: string;
  /**
   * True for all options of a quiz as soon as one is picked.
   */
  isAnswered: boolean;
  /**
   * UiQuiz sets this before an answer too, so it mustn't show in any way until isAnswered is true.
   */
  isRight: boolean;
  isPicked: boolean;
  /**
   * Already takes in that this option was picked and that the right answer is known.
   */
  isWrong: boolean;
  onPress: () => void;
}

export function QuizOption({ label, isAnswered, isRight, isPicked, isWrong, onPress }: Props) {
  const { foreground, foregroundMuted, hover, glassPress } = useColors();
  const inks = useBlockInks();
  const { handlers, washStyle } = usePressWash();
  // The right option is marked even when another was picked. With option 0 right and option 2
  // picked, 0 turns green, 2 turns red and 1 stays unmarked.
  const mark = isAnswered ? (isRight ? RIGHT : isWrong ? WRONG : undefined) : undefined;
  // Without a mark, an answered option fades to the muted colour unless it was picked, so the pick
  // still stands out when no right answer is known.
  const tone = mark && inks.tones[mark.tone];
  const ground = (pressed: boolean) => tone?.soft ?? (pressed ? inks.hoverStrong : hover);
  // The keys are attached only before an answer, so that they stop working together with the
  // press.
  return (
    <Pressable
      {...handlers}
      {...(!isAnswered && choiceKeys(onPress))}
      role="radio"
      aria-label={label}
      {...radioState(isPicked)}
      aria-disabled={isAnswered}
      disabled={isAnswered}
      onPress={onPress}
      style={({ pressed }) => [styles.option, !HAS_GLASS && { backgroundColor: ground(pressed) }]}
    >
      {HAS_GLASS && (
        <GlassSurface interactive={!isAnswered} rim={false} radius={RADIUS} tint={tone?.soft} style={StyleSheet.absoluteFill}>
          <Animated.View style={[styles.wash, { backgroundColor: glassPress }, washStyle]} />
        </GlassSurface>
      )}
      <Text
        style={[
          styles.label,
          { color: tone?.ink ?? (isAnswered && !isPicked ? foregroundMuted : foreground) },
          mark === RIGHT && styles.right,
        ]}
      >
        {label}
      </Text>
      {mark && <ToneGlyph glyph={mark.glyph} size={17} tone={mark.tone} />}
    </Pressable>
  );
}

/**
 * Shared by the option, its glass and its wash, whose corners have to coincide.
 */
const RADIUS = 12;

const styles = StyleSheet.create({
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: TAP,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: RADIUS,
    borderCurve: 'continuous',
  },
  wash: { ...StyleSheet.absoluteFill, borderRadius: RADIUS, pointerEvents: 'none' },
  label: { flex: 1, minWidth: 0, fontSize: 15, lineHeight: 20 },
  right: { fontWeight: '500' },
});
