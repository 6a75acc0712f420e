/*
 * Covers a chart in the making with a line that draws itself, fades and starts anew. One clock,
 * running from 0 to 1 in each loop, drives two animated styles: a clipping window slides in from
 * the left, and the line inside is shifted back by the same amount, so it appears to be drawn in
 * place. The width must be measured before the line can be rendered. When the card sets `leaving`,
 * the clock halts and `useLeavingCover` supplies the style for going away.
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
} from 'react-native-reanimated';
import Svg, { Polyline } from 'react-native-svg';

import { easeOut, smoothOut } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { withAlpha } from '@/foundation/theme/palettes';
import { useMotionVisible } from '@/foundation/visibility';

import { PLOT_HEIGHT } from './chart-model';
import { useLeavingCover } from './leaving-cover';
import { useLaidWidth } from './use-laid-width';

const LOOP_MS = 2400;
/** In shares of a loop: until then the line is being drawn, and between these two it fades. */
const DRAWN = 0.55;
/**
 * From here to `FADE_TO` the line fades. The rest of the loop it stays invisible, which hides the
 * jump back to the start.
 */
const FADE_FROM = 0.78;
const FADE_TO = 0.94;

/** Of the width and the height, in per cent. */
const LINE = [
  [2, 74],
  [16, 58],
  [30, 64],
  [44, 40],
  [58, 47],
  [72, 26],
  [86, 33],
  [98, 12],
] as const;
/**
 * In shares of the plot's height, from the top.
 */
const RULES = [0, 0.3, 0.6, 0.9];

/**
 * `factory()` gives the plain easing function, which the animated styles below can call with a
 * number from 0 to 1.
 */
const drawing = smoothOut.factory();
const fading = easeOut.factory();

interface ChartMakingProps {
  leaving: boolean;
  /** Its own colour; over a wallpaper it has none. */
  ground?: string;
  rule: string;
  muted: string;
}

/** Lies over a chart that is being made: a line that draws itself again and again. */
export function ChartMaking({ leaving, ground, rule, muted }: ChartMakingProps) {
  const { width, box } = useLaidWidth();
  const isReduced = useReducedMotion();
  const isVisible = useMotionVisible();
  // Stands still when out of sight, when leaving and with reduced motion, so no frames are spent
  // on it.
  const runs = isVisible && !leaving && !isReduced;

  const clock = useSharedValue(0);
  useEffect(() => {
    if (!runs) return;
    // A repeated timing starts over from the value it began with. Without this reset a clock
    // halted at 0.6 would from then on loop between 0.6 and 1.
    clock.set(0);
    clock.set(withRepeat(withTiming(1, { duration: LOOP_MS, easing: Easing.linear }), -1));
    // Cancelling leaves the clock where it is, so the line keeps its shape while the cover leaves.
    return () => cancelAnimation(clock);
  }, [clock, runs]);

  const cover = useLeavingCover(leaving);

  // A window moves over the line, which stands still.
  const window = useAnimatedStyle(() => {
    const time = clock.get();
    // With reduced motion the window is fully open and opaque, and the whole line stands there
    // unmoving.
    const open = isReduced || time >= DRAWN ? 1 : drawing(time / DRAWN);
    // Below 0 before the fade and above 1 after it, which the opacity cuts off at both ends. At
    // time 0.86 it is 0.08 / 0.16, so halfway.
    const gone = (time - FADE_FROM) / (FADE_TO - FADE_FROM);
    return {
      opacity: isReduced || gone <= 0 ? 1 : gone >= 1 ? 0 : 1 - fading(gone),
      transform: [{ translateX: (open - 1) * width }],
    };
  });
  const line = useAnimatedStyle(() => {
    const time = clock.get();
    // Must equal the window's `open`, or the line would slide. At open 0.25 and a width of 300 the
    // window is at -225 and the line at 225 within it, which adds up to 0.
    const open = isReduced || time >= DRAWN ? 1 : drawing(time / DRAWN);
    return { transform: [{ translateX: (1 - open) * width }] };
  });

  return (
    <Animated.View aria-hidden style={[styles.cover, { backgroundColor: ground }, cover]}>
      <View {...box} style={styles.plot}>
        {width > 0 && (
          <Animated.View style={[styles.window, window]}>
            <Animated.View style={line}>
              <Svg width={width} height={PLOT_HEIGHT}>
                <Polyline
                  points={LINE.map(([x, y]) => `${part(x, width)},${part(y, PLOT_HEIGHT)}`).join(' ')}
                  fill="none"
                  stroke={withAlpha(muted, 0.5)}
                  strokeWidth={2}
                  strokeLinejoin="round"
                  strokeLinecap="round"
                />
              </Svg>
            </Animated.View>
          </Animated.View>
        )}
        {RULES.map((top) => (
          <View key={top} style={[styles.rule, { top: top * PLOT_HEIGHT, backgroundColor: rule }]} />
        ))}
      </View>
    </Animated.View>
  );
}

/**
 * Turns per cent into a coordinate: 16 of a width of 300 gives "48.00".
 */
const part = (percent: number, whole: number) => ((percent / 100) * whole).toFixed(2);

/**
 * The cover lets touches through to what lies beneath. `overflow: 'hidden'` on the window does the
 * clipping; without it the whole line would show from the start.
 */
const styles = StyleSheet.create({
  cover: { ...StyleSheet.absoluteFill, padding: 12, pointerEvents: 'none' },
  plot: { height: PLOT_HEIGHT },
  window: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  rule: { position: 'absolute', left: 0, right: 0, height: 1 },
});
