/*
 * Moves the painting field on frame by frame and hands out its state as shader uniforms. A frame
 * callback advances the shared values for time, intro, reveal, palette and size, and one derived
 * value packs them into uniforms. React effects only set targets: the theme picks the goal
 * palette, and a known picture size starts the reveal. The view that gets `host` must get
 * `onLayout` too, since the clock stays off until a layout with a real size has arrived.
 */
import { useEffect, useState } from 'react';
import { PixelRatio, type LayoutChangeEvent, type View } from 'react-native';
import {
  measure,
  useAnimatedRef,
  useDerivedValue,
  useFrameCallback,
  useSharedValue,
  type FrameInfo,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { useReducedMotion } from '@/foundation/reduced-motion';
import { useSteadyCallback } from '@/platform/steady-callback';

import {
  coverOf,
  easeInOutCubic,
  follow,
  INTRO_SECONDS,
  MAX_STEP_SECONDS,
  MIST,
  NIGHT,
  PALETTE_RATE,
  revealSeconds,
  swirlSpeed,
} from './paint-look';

interface Options {
  dark: boolean;
  /** The clock stands while nobody can see it. */
  running: boolean;
  /** The size of the picture that is to be revealed, once it is known. */
  picture: { width: number; height: number } | null;
  onEnd: () => void;
}

/**
 * The frame count wraps from 996 to 0, which keeps the seed of the grain small.
 */
const FRAMES = 997;
/**
 * Used for the first frame, which has no previous one to measure from.
 */
const FRAME_MS = 16;

/** Drives the painting field on the UI thread alone. */
export function useGlowClock({ dark, running, picture, onEnd }: Options) {
  const isReduced = useReducedMotion();
  const host = useAnimatedRef<View>();
  const size = useSharedValue({ width: 1, height: 1 });
  // Two fields that begin together don't move alike.
  const [start] = useState(() => Math.random() * 60);
  const time = useSharedValue(start);
  const intro = useSharedValue(0);
  const progress = useSharedValue(0);
  const frames = useSharedValue(0);
  const goal = useSharedValue(dark ? NIGHT : MIST);
  const colours = useSharedValue(dark ? NIGHT : MIST);
  const shape = useSharedValue({ width: 1024, height: 1024 });
  const revealing = useSharedValue(false);
  const ended = useSharedValue(false);
  const isLaidOut = useSharedValue(false);
  const density = PixelRatio.get();
  const length = revealSeconds(isReduced);
  const end = useSteadyCallback(onEnd);

  const step = ({ timeSincePreviousFrame }: FrameInfo) => {
    'worklet';
    const passed = Math.min((timeSincePreviousFrame ?? FRAME_MS) / 1000, MAX_STEP_SECONDS);
    frames.set((frames.get() + 1) % FRAMES);
    if (intro.get() < 1) intro.set(Math.min(1, intro.get() + passed / INTRO_SECONDS));
    // The sum is capped at exactly 1, so the equality test below is sure to hit, and `ended` keeps
    // the callback to a single call.
    if (revealing.get() && !ended.get()) {
      progress.set(Math.min(1, progress.get() + passed / length));
      if (progress.get() === 1) {
        ended.set(true);
        scheduleOnRN(end);
      }
    }
    time.set(time.get() + passed * swirlSpeed(isReduced, easeInOutCubic(progress.get())));
    // The fraction depends on the time passed, so colours change at the same pace at any frame
    // rate: 16 ms gives 1 - e^(-0.096), about 0.09 of the way left.
    const next = follow(colours.get(), goal.get(), 1 - Math.exp(-passed * PALETTE_RATE));
    if (next) colours.set(next);
    // The frame may be changing its shape.
    const box = measure(host);
    const { width, height } = size.get();
    // An empty box is left out because the shader and the cover both divide by the size.
    if (box && box.width > 0 && box.height > 0 && (box.width !== width || box.height !== height)) {
      size.set({ width: box.width, height: box.height });
    }
  };
  const clock = useFrameCallback(step, false);

  const setActive = useSteadyCallback(() => clock.setActive(running && isLaidOut.get()));
  useEffect(() => setActive(), [running, setActive]);
  useEffect(() => goal.set(dark ? NIGHT : MIST), [dark, goal]);

  const { width, height } = picture ?? {};
  // Depends on the two numbers rather than on the object, so an equal size in a new object doesn't
  // run it again.
  useEffect(() => {
    if (!width || !height) return;
    shape.set({ width, height });
    revealing.set(true);
  }, [height, revealing, shape, width]);

  // A palette holds 25 numbers: 0 to 2 are the ground, 3 to 23 seven blobs of three channels, 24
  // the night flag. The texel scale keeps the blur round: a picture of 1024 by 512 gives [0.5, 1].
  const uniforms = useDerivedValue(() => {
    const palette = colours.get();
    const { width: wide, height: high } = shape.get();
    const shorter = Math.min(wide, high);
    return {
      uSize: [size.get().width, size.get().height],
      uDensity: density,
      uT: time.get(),
      uE: easeInOutCubic(progress.get()),
      uIn: easeInOutCubic(intro.get()),
      uFrame: frames.get(),
      uDark: palette[24] ?? 0,
      uBg: palette.slice(0, 3),
      uC: palette.slice(3, 24),
      uCover: coverOf(size.get(), shape.get()),
      uTexel: [shorter / wide, shorter / high],
    };
  });

  return {
    host,
    uniforms,
    onLayout({ nativeEvent: { layout } }: LayoutChangeEvent) {
      if (!(layout.width > 0 && layout.height > 0)) return;
      size.set({ width: layout.width, height: layout.height });
      isLaidOut.set(true);
      clock.setActive(running);
    },
  };
}
