import type { GestureResponderEvent } from 'react-native';
import { makeMutable, withSpring } from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';
import { detent } from '@/foundation/haptics';
import { spring } from '@/foundation/motion';
import { createStore } from '@/foundation/store';

export const THUMB = 22;
/** From the thumb's middle: a finger this near takes hold of it where it is. */
const GRAB_REACH = 22;
/** So long the thumb runs after a finger that came down elsewhere. */
const CATCH_UP_MS = 180;

const travelOf = (width: number) => Math.max(0, width - THUMB);

/** The thumb's left edge when it rests on a step. */
export const placeOf = (index: number, last: number, width: number) => (last <= 0 ? 0 : (index / last) * travelOf(width));

export function stepAt(x: number, last: number, width: number): number {
  const travel = travelOf(width);
  return travel === 0 || last <= 0 ? 0 : Math.round((clamp(x, 0, travel) / travel) * last);
}

interface Drag {
  /** Where the finger came down, on the screen and in the track. */
  startPage: number;
  startX: number;
  /** From the thumb's middle to the finger that holds it. */
  grab: number;
  index: number;
  catchUpUntil: number;
}

/** What happens between two draws: the thumb follows the finger, and only a new step draws anything. */
export function createSlider(choose: (index: number) => boolean) {
  const offset = makeMutable(0);
  const pressed = makeMutable(0);
  const span = makeMutable(0);
  const width = createStore(0);
  /** The step that is shown in place of the chosen one. */
  const over = createStore<number | null>(null);
  let last = 0;
  let current = 0;
  let isPlaced = false;
  let drag: Drag | null = null;

  const glide = (x: number) => offset.set(withSpring(x, spring.glide));

  function cross(held: Drag, x: number) {
    const index = stepAt(x, last, width.get());
    if (index === held.index) return;
    held.index = index;
    detent();
    over.set(index);
  }

  function grant({ nativeEvent: { pageX, locationX } }: GestureResponderEvent) {
    if (width.get() === 0) return;
    const index = clamp(over.get() ?? current, 0, last);
    const grab = locationX - placeOf(index, last, width.get()) - THUMB / 2;
    const isNear = Math.abs(grab) <= GRAB_REACH;
    const held = (drag = {
      startPage: pageX,
      startX: locationX,
      grab: isNear ? grab : 0,
      index,
      catchUpUntil: isNear ? 0 : performance.now() + CATCH_UP_MS,
    });
    pressed.set(withSpring(1, spring.press));
    over.set(index);
    if (isNear) return;
    const x = clamp(locationX - THUMB / 2, 0, travelOf(width.get()));
    glide(x);
    cross(held, x);
  }

  function move({ nativeEvent: { pageX } }: GestureResponderEvent) {
    if (!drag) return;
    const { startX, startPage, grab, catchUpUntil } = drag;
    const x = clamp(startX + (pageX - startPage) - grab - THUMB / 2, 0, travelOf(width.get()));
    if (performance.now() < catchUpUntil) glide(x);
    else offset.set(x);
    cross(drag, x);
  }

  function release() {
    if (!drag) return;
    const { index } = drag;
    drag = null;
    pressed.set(withSpring(0, spring.press));
    glide(placeOf(index, last, width.get()));
    over.set(choose(index) ? index : null);
  }

  return {
    offset,
    pressed,
    span,
    width,
    over,
    laidOut(measured: number) {
      span.set(measured);
      width.set(measured);
    },
    /** Puts the thumb on the chosen step, at once when it is first seen. */
    rest(lastStep: number, chosen: number, measured: number) {
      last = lastStep;
      current = chosen;
      if (measured === 0 || drag) return;
      over.set(null);
      const place = placeOf(chosen, lastStep, measured);
      if (isPlaced) glide(place);
      else offset.set(place);
      isPlaced = true;
    },
    responder: {
      onStartShouldSetResponder: () => true,
      onMoveShouldSetResponder: () => true,
      onResponderTerminationRequest: () => false,
      onResponderGrant: grant,
      onResponderMove: move,
      onResponderRelease: release,
      onResponderTerminate: release,
    },
  };
}
