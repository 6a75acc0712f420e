/*
 * Draws a labelled track with a thumb, and brings fingers, keys and accessibility actions together
 * in one function, choose, which reports only a step that differs from the value. The parent owns
 * the value, while the object from createSlider keeps the thumb's offset and the step shown during
 * a drag. Layout measures the track, the stored width causes a render, and an effect then puts the
 * thumb to rest. During a drag the offset moves without rendering; only a newly crossed step draws
 * the label and dots again.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';
import { useStore } from '@/foundation/store';
import { useSteadyCallback } from '@/platform/steady-callback';
import { withAlpha } from '@/foundation/theme/palettes';
import { createThemedStyles } from '@/foundation/theme/theme';
import { sliderKeys } from '@/platform/slider-keys';

import { createSlider, placeOf, THUMB } from './slider-drag';

/**
 * The value is also the React key of its dot, so it has to be unique among the steps.
 */
interface Step<T extends string = string> {
  value: T;
  label: string;
}

interface Props<T extends string> {
  steps: readonly Step<T>[];
  value: T;
  /** Called once a finger lets go. */
  onChange: (value: T) => void;
  label: string;
}

/**
 * Added to 1 in full while the thumb is held, which makes it 1.1 times its size.
 */
const HELD_SCALE = 0.1;
const DOT = 3;
const TRACK = 28;
const RAIL = 6;
const MAX_TEXT_SCALE = 1.15;

/** A slider whose thumb comes to rest on one of a few named steps. */
export function StepSlider<T extends string>({ steps, value, onChange, label }: Props<T>) {
  const styles = useStyles();
  // Stays at 0 for an empty list, so the clamps below keep a valid range.
  const last = Math.max(0, steps.length - 1);
  // A value that isn't among the steps gives -1 and is shown as the first step. Choosing that
  // first step still calls onChange, because its value differs.
  const current = Math.max(
    0,
    steps.findIndex((step) => step.value === value),
  );

  // The answer steers the release of a drag: false drops the step shown in place of the value and
  // true keeps it until rest clears it. It is wrapped because the slider holds on to the function
  // from the first render, while steps and value change.
  const choose = useSteadyCallback((index: number) => {
    const step = steps[index];
    if (!step || step.value === value) return false;
    onChange(step.value);
    return true;
  });
  // Created once per mounted component; a new one on a later render would lose the drag and the
  // thumb's place.
  const [slider] = useState(() => createSlider(choose));
  const { offset, span, pressed, width: measured, over } = slider;
  const width = useStore(measured);
  // With a width of 0, or during a drag, rest only notes the steps and leaves the thumb alone. A
  // later width or value runs it again.
  useEffect(() => slider.rest(last, current, width), [slider, last, current, width]);
  // The step under the finger wins over the value. The clamp covers steps that shrink meanwhile: 4
  // becomes 2 once only three are left.
  const shown = clamp(useStore(over) ?? current, 0, last);

  // Counts from the value, and at either end lands on the same step again, which choose turns
  // down.
  const step = (by: number) => void choose(clamp(current + by, 0, last));

  // The fill is as wide as the rail and slides in from the left, cut off by it. At offset 100 in a
  // width of 222 it moves by 100 + 11 - 222 = -111, so its edge lies under the thumb's middle.
  const fill = useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() + THUMB / 2 - span.get() }] }));
  // The translation comes before the scale, so growing doesn't stretch the distance travelled.
  const thumb = useAnimatedStyle(() => ({
    transform: [{ translateX: offset.get() }, { scale: 1 + HELD_SCALE * pressed.get() }],
  }));

  return (
    <View style={styles.box}>
      <View aria-hidden style={styles.header}>
        <Text numberOfLines={1} maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.label}>
          {label}
        </Text>
        <Text numberOfLines={1} maxFontSizeMultiplier={MAX_TEXT_SCALE} style={styles.step}>
          {steps[shown]?.label}
        </Text>
      </View>
      <View
        accessible
        role="slider"
        aria-label={label}
        aria-valuetext={steps[shown]?.label}
        accessibilityActions={ACTIONS}
        onAccessibilityAction={({ nativeEvent: { actionName } }) => {
          if (actionName === 'increment') step(1);
          if (actionName === 'decrement') step(-1);
        }}
        {...sliderKeys({ at: current, last, step })}
        {...slider.responder}
        hitSlop={SLOP}
        onLayout={({ nativeEvent }) => slider.laidOut(nativeEvent.layout.width)}
        style={styles.track}
      >
        <View style={styles.rail}>
          <Animated.View style={[styles.fill, fill]} />
        </View>
        {width > 0 &&
          steps.map(({ value: key }, index) => (
            <View
              key={key}
              style={[
                styles.dot,
                { left: placeOf(index, last, width) + (THUMB - DOT) / 2 },
                index < shown && styles.dotOnFill,
              ]}
            />
          ))}
        <Animated.View style={[styles.thumb, thumb]} />
      </View>
    </View>
  );
}

/**
 * The names must match those compared in onAccessibilityAction.
 */
const ACTIONS = [{ name: 'increment' }, { name: 'decrement' }];
/**
 * Makes the 28 high track answer to touches over a height of 44.
 */
const SLOP = { top: 8, bottom: 8 };

const useStyles = createThemedStyles((colors) => ({
  box: { flex: 1 },
  header: { height: 18, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  label: { flexShrink: 1, fontSize: 13, lineHeight: 18, color: colors.foregroundSoft },
  step: { flexShrink: 0, fontSize: 13, lineHeight: 18, fontWeight: '500', color: colors.foreground },
  // A browser would take a finger that moves for one that scrolls.
  track: { height: TRACK, justifyContent: 'center', borderRadius: 8, touchAction: 'none', userSelect: 'none' } as object,
  rail: {
    height: RAIL,
    borderRadius: RAIL / 2,
    overflow: 'hidden',
    backgroundColor: withAlpha(colors.foreground, 0.16),
    pointerEvents: 'none',
  },
  fill: { ...StyleSheet.absoluteFill, backgroundColor: colors.primary },
  dot: {
    position: 'absolute',
    top: (TRACK - DOT) / 2,
    width: DOT,
    height: DOT,
    borderRadius: DOT / 2,
    backgroundColor: withAlpha(colors.foregroundMuted, 0.6),
    pointerEvents: 'none',
  },
  dotOnFill: { backgroundColor: withAlpha(colors.primaryForeground, 0.6) },
  thumb: {
    position: 'absolute',
    top: (TRACK - THUMB) / 2,
    width: THUMB,
    height: THUMB,
    borderRadius: THUMB / 2,
    borderWidth: 2,
    borderColor: colors.background,
    backgroundColor: colors.primary,
    pointerEvents: 'none',
  },
}));
