/*
 * Shows a strip of rows in a clipped window and hands over to a finished peek. `stage` decides
 * what is mounted: the strip alone in 'roll', the strip over the peek in 'leave', and the peek
 * alone in 'peek'. useRollScroll gives the strip's offset, while two shared values here fade the
 * strip and open the peek. The effect on `stage` is what sets those two after the first render.
 */
import { memo, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from 'react-native-reanimated';

import { smoothOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useTheme } from '@/foundation/theme/theme';
import { useMotionVisible } from '@/foundation/visibility';

import { CodeLine } from '../peeks/code-line';
import type { PeekBlock } from '../peeks/document-peek';
import { GUTTER_GAP, PAD_X, ROW } from '../peeks/measures';
import { PeekView } from '../peeks/peek-view';
import { FADE_MS, WINDOW_IN_DELAY_MS, WINDOW_IN_MS, WINDOW_IN_RISE } from '../peeks/timings';
import { ProseLine } from './prose-line';
import type { Row } from './roll-book';
import { RollEdges, type RollGround } from './roll-edges';
import type { Roll } from './use-roll';
import { useRollScroll } from './use-roll-scroll';
import type { Stage } from './use-settle';

const FADE = { duration: FADE_MS, easing: Easing.bezier(0.2, 0, 0, 1) };
const OPEN = { duration: WINDOW_IN_MS, easing: smoothOut };

export interface StageProps {
  /** How many rows the window shows. */
  visible: number;
  /**
   * Of the whole window, in points. It is not worked out from `visible`, which only tells the
   * scroll where the foot is, so the caller has to keep the two in step.
   */
  height: number;
  stage: Stage;
  /** Whether the roll may move. */
  running: boolean;
  language?: string;
  /** Shown when the roll is over. */
  peek?: readonly PeekBlock[];
  ground?: RollGround;
}

/** The window that rows roll through, and the peek that takes their place. */
export function RollerStage({ rows, total, start, visible, height, stage, running, language, peek, ground = 'background' }: StageProps & Roll) {
  const isReduced = useReducedMotion();
  const { isDark } = useTheme();
  const isSeen = useMotionVisible();
  const leaving = stage === 'leave';
  // The strip follows new rows only while the caller lets it, the window is seen and the stage is
  // 'roll'. `leaving` is passed on its own because it starts the last coasting movement, which
  // needs the speed the strip had.
  const offset = useRollScroll({ total, start, visible, running: running && isSeen && stage === 'roll', leaving });
  // Both start at the end values when the first stage is 'peek', so the peek is there in the first
  // frame, before the effect has run.
  const shade = useSharedValue(stage === 'peek' ? 0 : 1);
  const opening = useSharedValue(stage === 'peek' ? 1 : 0);

  useEffect(() => {
    if (stage === 'roll') {
      shade.set(1);
      opening.set(0);
    } else if (stage === 'peek' || isReduced) {
      // On the step from 'leave' to 'peek' the cleanup has just cancelled both animations. Setting
      // the end values outright keeps a peek from staying half open when its animation was cut
      // short.
      shade.set(0);
      opening.set(1);
    } else {
      shade.set(withTiming(0, FADE));
      // The strip begins to fade at once, but the peek waits out the delay, so the two overlap
      // less.
      opening.set(withDelay(WINDOW_IN_DELAY_MS, withTiming(1, OPEN)));
    }
    return () => {
      cancelAnimation(shade);
      cancelAnimation(opening);
    };
  }, [isReduced, opening, shade, stage]);

  const strip = useAnimatedStyle(() => ({ opacity: shade.get(), transform: [{ translateY: offset.get() }] }));
  // With `opening` at 0.25 the peek has a quarter of its opacity and still stands three quarters
  // of WINDOW_IN_RISE away from its place.
  const rising = useAnimatedStyle(() => ({
    opacity: opening.get(),
    transform: [{ translateY: (1 - opening.get()) * WINDOW_IN_RISE }],
  }));

  return (
    <View aria-hidden style={[styles.window, { height }]}>
      {peek && stage !== 'roll' && (
        <Animated.View style={[StyleSheet.absoluteFill, rising]}>
          <PeekView peek={peek} />
        </Animated.View>
      )}
      {stage !== 'peek' && (
        <View style={StyleSheet.absoluteFill}>
          <Animated.View style={[styles.strip, strip]}>
            {rows.map((row) => (
              <RollRow key={row.index} row={row} language={language} dark={isDark} />
            ))}
          </Animated.View>
          <RollEdges ground={ground} leaving={leaving} />
        </View>
      )}
    </View>
  );
}

/** Lies where it belongs for good: only the strip moves. */
const RollRow = memo(function RollRow({ row, language, dark }: { row: Row; language?: string; dark: boolean }) {
  // Row 10 lies at 10 * ROW even after rows 0 to 9 were dropped, so trimming the book never shifts
  // the rest. The book hands out the same row objects each time, which lets memo skip rows already
  // drawn.
  return (
    <View style={[styles.row, { top: row.index * ROW }]}>
      {row.kind === 'source' ? (
        <CodeLine number={row.number} text={row.text} language={language} dark={dark} />
      ) : (
        <ProseLine look={row} />
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  window: { overflow: 'hidden', pointerEvents: 'none' },
  strip: { position: 'absolute', top: 0, left: 0, right: 0 },
  row: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: ROW,
    flexDirection: 'row',
    alignItems: 'center',
    gap: GUTTER_GAP,
    paddingHorizontal: PAD_X,
  },
});
