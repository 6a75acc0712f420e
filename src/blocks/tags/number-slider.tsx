/*
 * Draws a slider that can be moved by dragging, by keys and by a screen reader's actions. Dragging
 * is left to useSlide, which returns the gesture and the shared values for width, offset and hold;
 * the animated styles read those, so thumb and fill can follow without a render. Keys and
 * accessibility actions go through adjust, which steps from the current value and reports through
 * onChange.
 */
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';

import { GlassSurface } from '@/controls/glass-surface';
import { useColors } from '@/foundation/theme/theme';
import { HAS_GLASS } from '@/platform/glass';
import { layoutDirection } from '@/platform/layout-direction';
import { sliderKeys } from '@/platform/slider-keys';

import { useBlockInks } from '../frame/use-block-inks';
import { TAP } from '../measures';

import { snap } from './snap';
import { THUMB, useSlide, type Slide } from './use-slide';

interface Props extends Slide {
  label: string;
  valueText: string;
  /** The colour of the ring around the thumb's dot. */
  ground: string;
}

/**
 * How much a held thumb grows where there is no glass: with held at 1 it is drawn at 1.12 times
 * its size.
 */
const HELD_SCALE = 0.12;
const RAIL = 6;
const DOT = 18;

/** A track to choose a number on. */
export function NumberSlider({ label, valueText, ground, ...slide }: Props) {
  const { value, min, max, step, onChange } = slide;
  const { primary } = useColors();
  const { hoverStrong } = useBlockInks();
  // The width is learned from the track's onLayout through measure, so the fill can't be placed
  // correctly before the first layout.
  const { width, offset, held, measure, beyond, gesture } = useSlide(slide);

  // Counts in steps, not in units: from 5 with a step of 2, a `by` of -1 asks snap for 3.
  const adjust = (by: number) => {
    const next = snap(value + by * step, min, max, step);
    // Where snap gives back the present value, as at an end of the range, nothing is reported.
    if (next !== value) onChange(next);
  };

  // The fill is as wide as the rail and is shifted so that its right edge meets the middle of the
  // thumb. With a width of 300 and an offset of 100 that edge lies at 100 + THUMB / 2, and the
  // rail clips the part that sticks out at the left.
  const fill = useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() + THUMB / 2 - width.get() }] }));
  // The shift comes before the scale, so that growing the thumb doesn't also stretch its offset.
  const thumb = useAnimatedStyle(() => ({
    transform: [{ translateX: offset.get() }, { scale: HAS_GLASS ? 1 : 1 + HELD_SCALE * held.get() }],
  }));
  return (
    <GestureDetector gesture={gesture} userSelect="none" touchAction="pan-y">
      <View
        accessible
        role="slider"
        aria-label={label}
        aria-valuetext={valueText}
        accessibilityActions={ACTIONS}
        onAccessibilityAction={({ nativeEvent: { actionName } }) => {
          if (actionName === 'increment') adjust(1);
          if (actionName === 'decrement') adjust(-1);
        }}
        {...sliderKeys({ first: min, at: value, last: max, step: adjust })}
        {...beyond}
        onLayout={({ nativeEvent }) => measure(nativeEvent.layout.width)}
        style={styles.track}
      >
        <View style={[styles.rail, { backgroundColor: hoverStrong }]}>
          <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: primary }, fill]} />
        </View>
        <Animated.View style={[styles.thumb, thumb]}>
          {HAS_GLASS ? (
            <GlassSurface interactive rim={false} radius={THUMB / 2} style={StyleSheet.absoluteFill} />
          ) : (
            <View style={[styles.disc, { backgroundColor: ground }]}>
              <View style={[styles.dot, { backgroundColor: primary }]} />
            </View>
          )}
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

/**
 * The names have to match the ones that onAccessibilityAction compares with.
 */
const ACTIONS = [{ name: 'increment' }, { name: 'decrement' }];

/**
 * The track asks for a left-to-right layout because thumb and fill are placed by shifts from its
 * left edge. The rail takes no touches itself, which leaves them to the track.
 */
const styles = StyleSheet.create({
  track: { ...layoutDirection('ltr'), height: TAP, justifyContent: 'center', borderRadius: 8 },
  rail: { height: RAIL, borderRadius: RAIL / 2, overflow: 'hidden', pointerEvents: 'none' },
  thumb: { position: 'absolute', top: (TAP - THUMB) / 2, left: 0, width: THUMB, height: THUMB },
  disc: { flex: 1, alignItems: 'center', justifyContent: 'center', borderRadius: THUMB / 2 },
  dot: { width: DOT, height: DOT, borderRadius: DOT / 2 },
});
