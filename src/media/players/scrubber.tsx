/*
 * Draws the slider of a sound file and turns drags, taps, keys and accessibility actions into
 * seeks. Gesture worklets write `progress` themselves, so fill and thumb move without a render.
 * While a finger drags, `onScrub` hears of the second under it now and then, and `onSeek` gets the
 * fraction once the drag is over. Keys and accessibility actions bypass the worklets and reckon
 * from `at`. `progress` and `held` come from the caller and are written here.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { clamp } from '@/foundation/clamp';
import { useSteadyCallback } from '@/platform/steady-callback';
import { usePagerGesture } from '@/foundation/visibility';
import { sliderKeys } from '@/platform/slider-keys';

import type { AudioProgress } from './audio-progress';
import { clock } from './time-texts';

export interface TimeInks {
  rail: string;
  fill: string;
  thumb: string;
  words: string;
}

interface Props extends Pick<AudioProgress, 'progress' | 'held'> {
  /** In seconds, as the duration. */
  at: number;
  duration: number;
  inks: TimeInks;
  /** Gets the second under the finger while that drags. */
  onScrub: (second: number) => void;
  /** Gets the part of the file, from 0 to 1, that was chosen. */
  onSeek: (fraction: number) => void;
}

const STRIP = 28;
const RAIL = 4;
const THUMB = 12;
/** How much larger they are while a finger holds them. */
const HELD_RAIL = 1.5;
const HELD_THUMB = 1.4;
const HOLD_MS = 120;
/**
 * The least time between two calls of `onScrub`, however fast the finger moves.
 */
const TELL_EVERY_MS = 60;
/**
 * Sideways travel before a drag begins. A shorter movement leaves the touch to the tap.
 */
const DRAG_FROM = 6;
/** A finger that has gone so far up or down scrolls the page. */
const SCROLLS_FROM = 12;
/** In seconds. */
const KEY_STEP = 10;

/**
 * Called from the gesture callbacks, so it has to be a worklet as they are.
 */
const timeNow = () => {
  'worklet';
  return performance.now();
};

/** The bar of a sound file. It follows the finger by itself; the script only hears of it. */
export function Scrubber({ progress, held, at, duration, inks, onScrub, onSeek }: Props) {
  const pager = usePagerGesture();
  const width = useSharedValue(0);
  const grown = useSharedValue(0);
  // What `onScrub` last heard and when. No real second is -1, so that value never holds back a
  // call.
  const told = useSharedValue({ second: -1, at: 0 });
  const scrub = useSteadyCallback(onScrub);
  const seek = useSteadyCallback(onSeek);
  // Also keeps `step` from dividing by a duration of zero.
  const enabled = duration > 0;

  // The worklets capture `duration`, so the gestures are built anew when it changes.
  const gesture = useMemo(() => {
    const place = (x: number) => {
      'worklet';
      // An animation still running on `progress` would go on and overwrite the finger's place.
      cancelAnimation(progress);
      progress.set(clamp(x / width.get()));
    };
    const follow = (x: number) => {
      'worklet';
      // Until the layout is known the width is 0, and the division would give no usable fraction.
      if (width.get() <= 0) return;
      place(x);
      const second = Math.floor(clamp(x / width.get()) * duration);
      const now = timeNow();
      // With second 12 told at 1000 ms, second 13 at 1040 is passed over, and is told by a
      // movement from 1060 on. The bar itself has moved already.
      if (second === told.get().second || now - told.get().at < TELL_EVERY_MS) return;
      told.set({ second, at: now });
      scheduleOnRN(scrub, second);
    };
    const drag = Gesture.Pan()
      .enabled(enabled)
      .activeOffsetX([-DRAG_FROM, DRAG_FROM])
      .failOffsetY([-SCROLLS_FROM, SCROLLS_FROM])
      .onStart(({ x }) => {
        'worklet';
        held.set(true);
        grown.set(withTiming(1, { duration: HOLD_MS }));
        follow(x);
      })
      .onUpdate(({ x }) => {
        'worklet';
        follow(x);
      })
      // A browser leaves out the first step beyond the bar.
      .onEnd(({ x }) => {
        'worklet';
        follow(x);
      })
      .onFinalize(() => {
        'worklet';
        // This also runs for a drag that never began, such as a finger that scrolled the page.
        // Without the check that would seek.
        if (!held.get()) return;
        held.set(false);
        // Lets the next drag tell its second even if it is the one told last.
        told.set({ ...told.get(), second: -1 });
        grown.set(withTiming(0, { duration: HOLD_MS }));
        scheduleOnRN(seek, progress.get());
      });
    const tap = Gesture.Tap()
      .enabled(enabled)
      .onEnd(({ x }, isTap) => {
        'worklet';
        // The tap's end is also reported when it failed, so success has to be asked for.
        if (!isTap || width.get() <= 0) return;
        place(x);
        scheduleOnRN(seek, clamp(x / width.get()));
      });
    // The tap waits until the drag has failed, so one touch can't seek twice. Where there is a
    // pager, it waits for the drag too.
    return Gesture.Exclusive(pager ? drag.blocksExternalGesture(pager) : drag, tap);
  }, [duration, enabled, grown, held, pager, progress, scrub, seek, told, width]);

  const rail = useAnimatedStyle(() => ({ height: RAIL * (1 + (HELD_RAIL - 1) * grown.get()) }));
  // The fill is as wide as the rail and is pushed out to the left. At 0.25 of 300 it moves by
  // -225, which leaves 75 in sight; the rail cuts off the rest.
  const fill = useAnimatedStyle(() => ({ transform: [{ translateX: (progress.get() - 1) * width.get() }] }));
  // Half the thumb is taken off so that its centre marks the place: at 0.25 of 300 its left edge
  // is at 69 and its centre at 75.
  const thumb = useAnimatedStyle(() => ({
    transform: [
      { translateX: progress.get() * width.get() - THUMB / 2 },
      { scale: 1 + (HELD_THUMB - 1) * grown.get() },
    ],
  }));

  // `by` counts steps, with its sign as the direction: at 30 of 120, one step forward seeks to 40
  // / 120, a third of the file.
  const step = (by: number) => {
    if (enabled) onSeek(clamp((at + by * KEY_STEP) / duration));
  };

  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <View
        accessible
        role="slider"
        aria-label="Position"
        aria-disabled={!enabled}
        aria-valuetext={enabled ? `${clock(at)} of ${clock(duration)}` : 'Not loaded'}
        accessibilityActions={ACTIONS}
        onAccessibilityAction={({ nativeEvent }) => step(nativeEvent.actionName === 'increment' ? 1 : -1)}
        {...sliderKeys({ at: Math.floor(at), last: Math.floor(duration), step })}
        onLayout={({ nativeEvent }) => width.set(nativeEvent.layout.width)}
        style={styles.strip}
      >
        <Animated.View style={[styles.rail, { backgroundColor: inks.rail }, rail]}>
          <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: inks.fill }, fill]} />
        </Animated.View>
        <Animated.View style={[styles.thumb, { backgroundColor: inks.thumb, opacity: enabled ? 1 : 0 }, thumb]} />
      </View>
    </GestureDetector>
  );
}

const ACTIONS = [{ name: 'increment' }, { name: 'decrement' }];

const styles = StyleSheet.create({
  strip: { height: STRIP, justifyContent: 'center' },
  rail: { width: '100%', borderRadius: RAIL, overflow: 'hidden', pointerEvents: 'none' },
  thumb: {
    position: 'absolute',
    left: 0,
    top: (STRIP - THUMB) / 2,
    width: THUMB,
    height: THUMB,
    borderRadius: THUMB / 2,
    pointerEvents: 'none',
  },
});
