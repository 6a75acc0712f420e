import { useEffect, useRef } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { slidePan, slideTap } from '@/controls/slide-gestures';
import { clamp } from '@/foundation/clamp';
import { detent } from '@/foundation/haptics';
import { spring } from '@/foundation/motion';
import { useSteadyCallback } from '@/platform/steady-callback';
import { usePagerGesture } from '@/foundation/visibility';
import { dragBeyond } from '@/platform/drag-beyond';

import { snap } from './snap';

export interface Slide {
  value: number;
  min: number;
  max: number;
  step: number;
  onChange: (value: number) => void;
}

/** The thumb's diameter, in points. */
export const THUMB = 24;

/**
 * Moves a slider's thumb with the finger, without waiting for the script: it is only told of new numbers. `offset` is
 * the place of the thumb's edge on the track.
 */
export function useSlide({ value, min, max, step, onChange }: Slide) {
  const pager = usePagerGesture();
  const width = useSharedValue(0);
  const offset = useSharedValue(0);
  const held = useSharedValue(0);
  const isDragging = useSharedValue(false);
  /** The number under the thumb, ahead of `value` while the script is busy. */
  const last = useSharedValue(value);

  const place = (number: number) => {
    'worklet';
    return max > min ? ((number - min) / (max - min)) * Math.max(0, width.get() - THUMB) : 0;
  };

  const isPlaced = useRef(false);
  /** What this slider has told last comes back as its value, which is no reason to move. */
  const told = useRef<number | null>(null);
  const bounds = useRef({ min, max });
  /** The number to tell with the next frame, as a whole block may have to be drawn for it. */
  const next = useRef<number | null>(null);
  const tellNow = useSteadyCallback(() => {
    told.current = next.current;
    next.current = null;
    if (told.current !== null) onChange(told.current);
  });
  const tell = useSteadyCallback((number: number) => {
    if (next.current === null) requestAnimationFrame(tellNow);
    next.current = number;
  });

  useEffect(() => {
    const isOwn = value === told.current && min === bounds.current.min && max === bounds.current.max;
    bounds.current = { min, max };
    if (isOwn) return;
    told.current = null;
    last.set(value);
    const travel = Math.max(0, width.get() - THUMB);
    if (isDragging.get() || width.get() === 0) return;
    const target = max > min ? ((value - min) / (max - min)) * travel : 0;
    offset.set(isPlaced.current ? withSpring(target, spring.glide) : target);
    isPlaced.current = true;
  }, [value, min, max, last, width, offset, isDragging]);

  const measure = (measured: number) => {
    width.set(measured);
    if (!isDragging.get()) offset.set(place(last.get()));
    isPlaced.current = true;
  };

  const follow = (x: number) => {
    'worklet';
    const travel = Math.max(0, width.get() - THUMB);
    const left = clamp(x - THUMB / 2, 0, travel);
    offset.set(left);
    const next = snap(min + (travel > 0 ? left / travel : 0) * (max - min), min, max, step);
    if (next === last.get()) return;
    if (next === min || next === max) scheduleOnRN(detent);
    last.set(next);
    scheduleOnRN(tell, next);
  };
  const settle = () => {
    'worklet';
    offset.set(withSpring(place(last.get()), spring.glide));
  };

  const pan = slidePan()
    .onStart(({ x }) => {
      'worklet';
      isDragging.set(true);
      held.set(withSpring(1, spring.press));
      follow(x);
    })
    .onUpdate(({ x }) => {
      'worklet';
      follow(x);
    })
    .onFinalize(() => {
      'worklet';
      if (!isDragging.get()) return;
      isDragging.set(false);
      held.set(withSpring(0, spring.press));
      settle();
    });
  const tap = slideTap((x) => {
    'worklet';
    follow(x);
    settle();
  });

  const dragged = (x: number) => {
    if (isDragging.get()) follow(x);
  };

  return {
    width,
    offset,
    held,
    measure,
    beyond: dragBeyond(dragged),
    gesture: Gesture.Race(pager ? pan.blocksExternalGesture(pager) : pan, tap),
  };
}
