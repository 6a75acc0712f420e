/*
 * Wraps a plot so that a finger on it picks a target, which is then marked and described on a
 * floating card. useScrub gives two kinds of state: the picked store, to which Marker and TipCard
 * subscribe, and shared values, which move the card. A new pick therefore renders just those two
 * components, while the children keep the elements they were given. Both components check the pick
 * against the present count of targets before they use it.
 */
import { useEffect, useRef, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedStyle, useSharedValue, type SharedValue } from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';
import { useStore, type Store } from '@/foundation/store';
import { keepFinger } from '@/platform/small-differences';

import type { ChartInks } from './chart-colors';
import { ChartReadout } from './chart-readout';
import type { ScrubTargets } from './nearest';
import type { Readout } from './readouts';
import { useScrub } from './use-scrub';

/** Between the finger and the card with the values. */
const LIFT = 44;

interface ChartScrubProps {
  targets: ScrubTargets;
  width: number;
  height: number;
  inks: ChartInks;
  /** Marks a target of this index. */
  marker: (index: number) => ReactNode;
  /** The marker lies beneath the marks. */
  under?: boolean;
  readout: (index: number) => Readout | null;
  children: ReactNode;
}

/** Lets a finger read a plot. The plot itself is not drawn anew for it. */
export function ChartScrub({ targets, width, height, inks, marker, under = false, readout, children }: ChartScrubProps) {
  const { gesture, picked, current, finger } = useScrub(targets);
  // The view below sets collapsable to false, because Android may otherwise flatten it away and
  // leave this ref and the gesture without a native view.
  const view = useRef<View>(null);
  // The callback reads current at the time it is called, so the effect need not run again for each
  // new target; a negative value means that none is being read. What keepFinger returns serves as
  // the effect's cleanup.
  useEffect(() => (view.current ? keepFinger(view.current, () => current.get() >= 0) : undefined), [current]);

  const count = targets.at.length;
  const marked = <Marker picked={picked} count={count} marker={marker} />;
  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <View ref={view} collapsable={false} style={{ width, height }}>
        {under && marked}
        {children}
        {!under && marked}
        <Tip width={width} current={current} finger={finger}>
          <TipCard picked={picked} count={count} readout={readout} inks={inks} />
        </Tip>
      </View>
    </GestureDetector>
  );
}

interface PickedProps {
  picked: Store<number | null>;
  /** Of all targets. */
  count: number;
}

/** The target may have gone with a change of the chart. */
function usePicked({ picked, count }: PickedProps) {
  const index = useStore(picked);
  // With 5 targets left, a picked 7 gives null, so marker and readout get no index past the end.
  return index !== null && index < count ? index : null;
}

function Marker({ marker, ...target }: PickedProps & Pick<ChartScrubProps, 'marker'>) {
  const index = usePicked(target);
  return index !== null && <View style={styles.layer}>{marker(index)}</View>;
}

function TipCard({ readout, inks, ...target }: PickedProps & Pick<ChartScrubProps, 'readout' | 'inks'>) {
  const index = usePicked(target);
  const values = index === null ? null : readout(index);
  return values && <ChartReadout readout={values} fill={inks.readout} ink={inks.readoutText} />;
}

interface TipProps {
  /** Of the plot. */
  width: number;
  current: SharedValue<number>;
  finger: SharedValue<{ x: number; y: number }>;
  children: ReactNode;
}

/** Floats above the finger, or below it where there is no room. */
function Tip({ width, current, finger, children }: TipProps) {
  const size = useSharedValue({ width: 0, height: 0 });
  // Runs as a worklet on the UI thread, so the card follows the finger without a React render.
  const floating = useAnimatedStyle(() => {
    const { x, y } = finger.get();
    const tip = size.get();
    // Centred on the finger but kept within the plot: with a width of 300 and a tip of 120, a
    // finger at 20 gives 0 and one at 290 gives 180. The inner max holds the limit at 0 when the
    // tip is wider than the plot.
    const left = clamp(x - tip.width / 2, 0, Math.max(0, width - tip.width));
    const above = y - LIFT - tip.height;
    // Up to half of the tip may stick out at the top before it changes sides. For a tip 60 high, a
    // finger at 80 gives -24 and it stays above; at 70 it would be -34, so it goes to 114.
    const top = above < -tip.height / 2 ? y + LIFT : above;
    // The size is 0 by 0 until onLayout has run, and a tip placed by that would jump, so it stays
    // invisible until it has a width.
    return {
      opacity: current.get() >= 0 && tip.width > 0 ? 1 : 0,
      transform: [{ translateX: left }, { translateY: top }],
    };
  });
  return (
    <Animated.View
      style={[styles.tip, floating]}
      onLayout={({ nativeEvent: { layout } }) => size.set({ width: layout.width, height: layout.height })}
    >
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  tip: { position: 'absolute', top: 0, left: 0, pointerEvents: 'none' },
});
