import { useEffect, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';

import { breathCover } from '@/controls/shine/breath';
import { ShimmerBand } from '@/controls/shine/shimmer';
import { useShineProgress } from '@/controls/shine/shine-progress';
import { useLingering } from '@/controls/use-lingering';
import { usePictured } from '@/foundation/look/wallpaper';
import { easeOut, smoothOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useColors } from '@/foundation/theme/theme';
import { useMotionVisible } from '@/foundation/visibility';

import { LiveKorvuMark } from './live-korvu-mark';

/** The side of the mark's box. */
export const MARK_SIZE = 20;

/** The opacity of the mark at the depth of a breath. */
const MARK_DIM = 0.4;
const SHINE_STRENGTH = 0.6;

const SHINE = { duration: 300, easing: easeOut };
const LEAVE = { duration: 180, easing: easeOut };
const SHRINK = { duration: 250, easing: smoothOut };

interface LiveMarkProps {
  /** There is work, but no step is under way yet. */
  waiting: boolean;
  /** The work is over. */
  leaving: boolean;
  /** Shows dots at any time, and never the mark at rest. */
  dotsOnly: boolean;
  /** Stands in for the mark. */
  mark?: ReactNode;
}

/** Tells that a reply is at work. The mark shines while it waits, its dots hop during steps, and at the end it leaves. */
export function LiveMark({ waiting, leaving, dotsOnly, mark }: LiveMarkProps) {
  const isPictured = usePictured();
  const isReduced = useReducedMotion();
  const showsWaiting = useLingering(waiting, SHINE.duration);
  const shine = useSharedValue(waiting ? 1 : 0);
  const fade = useSharedValue(1);
  const shrink = useSharedValue(1);

  useEffect(() => shine.set(withTiming(waiting ? 1 : 0, SHINE)), [shine, waiting]);
  useEffect(() => {
    fade.set(withTiming(leaving ? 0 : 1, LEAVE));
    shrink.set(withTiming(leaving ? 0.5 : 1, SHRINK));
  }, [fade, leaving, shrink]);
  useEffect(
    () => () => {
      for (const value of [shine, fade, shrink]) cancelAnimation(value);
    },
    [fade, shine, shrink],
  );

  // On a plain ground a band of light passes over the mark; on a picture the mark itself dims and returns.
  const breathes = isPictured && showsWaiting && !isReduced;
  const breath = useShineProgress(breathes);
  const leavingStyle = useAnimatedStyle(() => ({ opacity: fade.get(), transform: [{ scale: shrink.get() }] }));
  const breathing = useAnimatedStyle(() => ({
    opacity: breathes ? 1 - (1 - MARK_DIM) * shine.get() * breathCover(breath.get()) : 1,
  }));

  return (
    <Animated.View style={[styles.box, leavingStyle]}>
      <Animated.View style={breathing}>{mark ?? <Mark waiting={waiting} dotsOnly={dotsOnly} />}</Animated.View>
      {showsWaiting && !isReduced && <ShimmerBand strength={SHINE_STRENGTH} shown={shine} />}
    </Animated.View>
  );
}

function Mark({ waiting, dotsOnly }: Pick<LiveMarkProps, 'waiting' | 'dotsOnly'>) {
  const { foreground } = useColors();
  const isVisible = useMotionVisible();
  const isReduced = useReducedMotion();
  if (dotsOnly && isVisible && !isReduced) return <ActivityIndicator aria-hidden size="small" color={foreground} />;
  return (
    <LiveKorvuMark
      mode={waiting && !dotsOnly ? 'logo' : 'dots'}
      size={MARK_SIZE}
      color={foreground}
      paused={!isVisible || dotsOnly}
    />
  );
}

const styles = StyleSheet.create({ box: { width: MARK_SIZE, height: MARK_SIZE, pointerEvents: 'none' } });
