/*
 * Draws the pattern that covers a diagram in the making: boxes and links that fade in one after
 * another and then out again. The ghost runs a single clock, and its parts work out their own
 * opacity from that clock and their delay, in a worklet. The clock stops when the ghost is out of
 * sight, inactive or leaving, or when motion is reduced. The fade of the whole cover comes from
 * useLeavingCover.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';

import { COVER_FADE_MS, COVER_LEAVE_MS } from '@/controls/card-header';
import { easeOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useTheme } from '@/foundation/theme/theme';
import { useMotionVisible } from '@/foundation/visibility';

import { useLeavingCover } from '../leaving-cover';

export const GHOST_FADE_MS = COVER_FADE_MS;
export const GHOST_LEAVE_MS = COVER_LEAVE_MS;

/**
 * The delay from one part to the next: the fifth follows the first by 4 × 140 = 560 ms.
 */
const BEAT_MS = 140;
const LOOP_MS = 2400;
/** The clock starts over after so many whole loops. */
const CLOCK_MS = 1000 * LOOP_MS;
/** In shares of a loop. */
const IN_BY = 0.1;
/**
 * Within its loop of 2400 ms a part is full from 240 to 1824 ms, gone by 2160 ms, and stays hidden
 * for the last 240 ms.
 */
const OUT_FROM = 0.76;
const OUT_BY = 0.9;

/**
 * Reanimated's timing accepts an easing as an object with a factory; the worklet below needs the
 * function that the factory makes.
 */
const fading = easeOut.factory();

/** Boxes and the links between them, from left to right. */
const PARTS = [
  { left: 0, top: 0, width: 44, height: 28, borderRadius: 8 },
  { left: 44, top: 13, width: 18, height: 2 },
  { left: 62, top: 0, width: 44, height: 28, borderRadius: 8 },
  { left: 106, top: 13, width: 18, height: 2 },
  { left: 124, top: 0, width: 44, height: 28, borderRadius: 8 },
];

interface DiagramGhostProps {
  leaving: boolean;
  /** Near enough to be seen. */
  active: boolean;
}

/** Lies over a diagram that is being made: boxes that join up, again and again. */
export function DiagramGhost({ leaving, active }: DiagramGhostProps) {
  const { colors, scheme, pictured } = useTheme();
  const isReduced = useReducedMotion();
  const isVisible = useMotionVisible();
  const runs = isVisible && active && !isReduced && !leaving;

  const clock = useSharedValue(0);
  useEffect(() => {
    if (!runs) return;
    // From zero the clock gains one unit a millisecond, as it is linear, so delays in milliseconds
    // can be subtracted from it directly. It reaches 2,400,000 after 40 minutes and then repeats.
    clock.set(withRepeat(withTiming(CLOCK_MS, { duration: CLOCK_MS, easing: Easing.linear }), -1));
    return () => cancelAnimation(clock);
  }, [clock, runs]);

  const cover = useLeavingCover(leaving);

  const tint = scheme === 'dark' ? 'rgba(255, 255, 255, 0.1)' : 'rgba(0, 0, 0, 0.08)';
  return (
    // Over a wallpaper the card is see-through, and a cover of its own colour would stand out.
    <Animated.View aria-hidden style={[styles.cover, !pictured && { backgroundColor: colors.surface }, cover]}>
      <View style={styles.area}>
        {PARTS.map((part, beat) => (
          <GhostPart key={beat} clock={clock} delay={beat * BEAT_MS} still={isReduced} style={part} tint={tint} />
        ))}
      </View>
    </Animated.View>
  );
}

interface GhostPartProps {
  clock: SharedValue<number>;
  delay: number;
  still: boolean;
  style: (typeof PARTS)[number];
  tint: string;
}

function GhostPart({ clock, delay, still, style, tint }: GhostPartProps) {
  // With reduced motion the clock doesn't run, and at zero all parts would be invisible, so they
  // are shown in full instead.
  const opacity = useAnimatedStyle(() => ({ opacity: still ? 1 : shownAt(clock.get(), delay) }));
  return <Animated.View style={[styles.part, style, { backgroundColor: tint }, opacity]} />;
}

/**
 * With a delay of 140, a clock of 260 gives 120 ms, a share of 0.05 and so fading(0.5) on the way
 * in. A clock of 2132 gives 1992 ms, a share of 0.83 and so 1 - fading(0.5) on the way out.
 */
function shownAt(clock: number, delay: number): number {
  'worklet';
  const local = clock - delay;
  // Keeps a part hidden until its first turn. The remainder of a negative number is negative too,
  // and the easing would get a value below zero.
  if (local < 0) return 0;
  const at = (local % LOOP_MS) / LOOP_MS;
  if (at < IN_BY) return fading(at / IN_BY);
  if (at < OUT_FROM) return 1;
  if (at < OUT_BY) return 1 - fading((at - OUT_FROM) / (OUT_BY - OUT_FROM));
  return 0;
}

const styles = StyleSheet.create({
  cover: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
  area: { width: 168, height: 28 },
  part: { position: 'absolute' },
});
