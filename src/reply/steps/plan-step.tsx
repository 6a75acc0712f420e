/*
 * Draws one step of a plan: a mark for its state, the title, and below that a line of news with
 * what was done and how long it took. The state decides nearly everything: the mark, the words
 * given for it, the colour of the title, and whether the time is still counted or read from the
 * step. A waiting step shows no news, whatever it carries.
 */
import IconCircleCheckFilled from '@tabler/icons-react-native/IconCircleCheckFilled';
import { memo } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import type { PlanStepView } from '@/code/step-words/plan-view';
import { shortDuration } from '@/code/step-words/short-duration';
import { useElapsed } from '@/code/step-words/use-elapsed';
import { STEP_GLYPH } from '@/controls/step/step-glyph';
import { STEP_TEXT_SCALE } from '@/controls/step/step-line';
import { Icon } from '@/foundation/icon';
import { createThemedStyles, textHalo, useColors } from '@/foundation/theme/theme';
import { saidAs } from '@/platform/said-as';

/** Shorter times are not worth telling. */
const SHORTEST_MS = 1000;

/** One step of a plan: how it stands, and what was done for it. */
export const PlanStep = memo(function PlanStep({ step }: { step: PlanStepView }) {
  const styles = useStyles();
  const { title, state, doing, did } = step;
  // Called in every state, because a hook may not be skipped between renders; the second argument
  // tells whether the step is under way.
  const elapsed = useElapsed(step.startedAt, state === 'active');
  // Outside the active state the time may be undefined, and the news then goes without one.
  const time = state === 'active' ? elapsed : step.durationMs;
  // What is being done wins over what was done. The filter drops a missing text and the false that
  // a short time leaves: 'Read a file' with 800 ms stays alone, while with 1000 ms the duration
  // follows it after the dot.
  const news = [doing ?? did, time !== undefined && time >= SHORTEST_MS && shortDuration(time)].filter(Boolean);

  return (
    <View style={styles.step}>
      <View {...saidAs(STATE_WORDS[state])} style={styles.mark}>
        <StepState state={state} />
      </View>
      <View style={styles.words}>
        <Text
          numberOfLines={2}
          maxFontSizeMultiplier={STEP_TEXT_SCALE}
          style={[styles.title, state === 'done' && styles.done, state === 'active' && styles.active]}
        >
          {title}
        </Text>
        {state !== 'waiting' && news.length > 0 && (
          <Text numberOfLines={1} maxFontSizeMultiplier={STEP_TEXT_SCALE} style={styles.news}>
            {news.join(' · ')}
          </Text>
        )}
      </View>
    </View>
  );
});

/**
 * Keyed by the state's own type, so a state added there does not compile until it has words here.
 */
const STATE_WORDS: Record<PlanStepView['state'], string> = {
  done: 'Done',
  stopped: 'Stopped',
  active: 'In progress',
  waiting: 'To do',
};

/**
 * Each mark takes up STEP_GLYPH in width, as an icon of that size or inside the sign box, so the
 * titles of all steps start at the same place.
 */
function StepState({ state }: Pick<PlanStepView, 'state'>) {
  const styles = useStyles();
  const { foregroundSoft } = useColors();
  switch (state) {
    case 'done':
      return <Icon sf="checkmark.circle.fill" fallback={IconCircleCheckFilled} size={STEP_GLYPH} ink="foregroundSoft" />;
    case 'stopped':
      return <Icon sf="stop.circle.fill" fallback={StopSign} size={STEP_GLYPH} ink="foregroundMuted" />;
    case 'active':
      // The spinner is made smaller by a transform, which does not change the room it takes in the
      // layout; the box around it sets the width. It is hidden from screen readers because the
      // words for the state sit on the view around the mark.
      return (
        <View style={styles.sign}>
          <ActivityIndicator aria-hidden size="small" color={foregroundSoft} style={styles.spinner} />
        </View>
      );
    case 'waiting':
      return (
        <View style={styles.sign}>
          <View style={styles.dot} />
        </View>
      );
  }
}

/** A square cut out of a disc. */
function StopSign({ size, color }: { size?: number; color?: string }) {
  // The second part of the path is a rounded square from 8 to 16 inside a disc of radius 10 around
  // 12. With the evenodd rule a point inside both shapes stays unpainted, so the square is a hole
  // that shows what lies behind.
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24">
      <Path
        d="M12 2a10 10 0 1 0 0 20 10 10 0 0 0 0-20Zm-2 6h4a2 2 0 0 1 2 2v4a2 2 0 0 1-2 2h-4a2 2 0 0 1-2-2v-4a2 2 0 0 1 2-2Z"
        fill={color}
        fillRule="evenodd"
      />
    </Svg>
  );
}

/**
 * The halo is false when the text is not pictured, and spreading false adds nothing to a style.
 */
const useStyles = createThemedStyles((colors, { pictured }) => {
  const halo = pictured && textHalo(colors);
  return {
    step: { flexDirection: 'row', gap: 8, paddingVertical: 4 },
    // As high as the first line of the title.
    mark: { height: 20, justifyContent: 'center' },
    words: { flex: 1, minWidth: 0 },
    // Stays beside its mark, whichever way it is written.
    title: { fontSize: 13, lineHeight: 20, textAlign: 'left', color: colors.foregroundMuted, ...halo },
    done: { color: colors.foregroundSoft },
    active: { color: colors.foreground, fontWeight: '500' },
    news: { fontSize: 12, lineHeight: 16, textAlign: 'left', color: colors.foregroundMuted, ...halo },
    sign: { width: STEP_GLYPH, height: STEP_GLYPH, alignItems: 'center', justifyContent: 'center' },
    spinner: { transform: [{ scale: 0.7 }] },
    dot: {
      width: 10,
      height: 10,
      borderRadius: 5,
      borderWidth: 1.5,
      borderColor: colors.foregroundMuted,
      opacity: 0.6,
    },
  };
});
