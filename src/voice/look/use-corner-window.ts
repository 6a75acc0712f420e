import { useEffect, useRef, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import {
  cancelAnimation,
  useAnimatedStyle,
  useDerivedValue,
  useSharedValue,
  withDelay,
  withSpring,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';

import { callWindow } from '@/app-state/call-window';
import { dockHeight } from '@/app-state/dock-height';
import { TOP_BAR_HEIGHT, useDockBottom, useShellFrame } from '@/app-state/shell-geometry';
import { throwSpeed, trackTo, type Track } from '@/controls/throw-speed';
import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { duration, ease, spring } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useSteadyCallback } from '@/platform/steady-callback';
import { ignoreRelease } from '@/platform/taps';

import { CARD, cornerSpot, offscreenShift, restingCorner, WINDOW, windowRoom, type Corner } from './window-geometry';

/** The next call's window comes in where the last one was. */
let lastCorner: Corner = 1;
const rememberCorner = (corner: Corner) => {
  lastCorner = corner;
};

const SIDE = 12;
const BELOW_BAR = 6;
/** In points: the way of a finger after which it is known where it goes. */
const UPRIGHT = 10;
const SLIDE = { duration: duration.base, easing: ease };

interface Options {
  width: number;
  height: SharedValue<number>;
  /** What `height` is on its way to. */
  fullHeight: number;
  /** A finger that goes sideways over the pictures turns their pages. */
  isPaged: boolean;
  leaving: boolean;
  aside: boolean;
  /** The stage lies over the window. */
  covered: boolean;
  onGone: () => void;
}

function useWindowFrame() {
  const { width: screenWidth, height: screenHeight } = useWindowDimensions();
  const { left, right, top } = useSafeAreaInsets();
  const dockBottom = useDockBottom();
  return {
    left: left + SIDE,
    right: screenWidth - right - SIDE,
    top: top + TOP_BAR_HEIGHT + BELOW_BAR,
    screenWidth,
    screenHeight,
    dockBottom,
  };
}

/** Keeps a small window in a corner of the free room, from which it can be thrown into another one. */
export function useCornerWindow({ width, height, fullHeight, isPaged, leaving, aside, covered, onGone }: Options) {
  const frame = useWindowFrame();
  const keyboard = useKeyboardLift();
  const dock = useDerivedValue(() => withSpring(dockHeight.get(), spring.glide));
  const isReduced = useReducedMotion();
  const [first] = useState(() => lastCorner);
  const corner = useSharedValue(first);
  // From the corner's spot.
  const x = useSharedValue(isReduced ? 0 : offscreenShift(first, frame, width, frame.screenWidth));
  const y = useSharedValue(0);
  const grabbed = useSharedValue({ x: 0, y: 0 });
  // A browser that is busy tells no speed, and one whose finger rests that of its last move.
  const track = useSharedValue<Track>([]);
  const isAway = leaving || aside;
  // A drag that is cut short when the window goes away still comes to its end, and must not bring it back.
  const away = useSharedValue(isAway);

  const gone = useSteadyCallback(onGone);
  const isNew = useRef(true);
  const slide = useSteadyCallback(() => {
    away.set(isAway);
    const comesIn = isNew.current && !isAway;
    isNew.current = false;
    if (comesIn) {
      // Not beside the stage, which rises at the same time.
      return x.set(withDelay(covered ? duration.slow : 0, withSpring(0, spring.settle)));
    }
    const beside = offscreenShift(corner.get(), frame, width, frame.screenWidth);
    if (leaving) {
      cancelAnimation(y);
      // The stage uncovers it on its way out.
      if (covered) x.set(beside);
      if (isReduced || covered) return gone();
      x.set(
        withTiming(beside, SLIDE, (isOver) => {
          'worklet';
          if (isOver) scheduleOnRN(gone);
        }),
      );
      return;
    }
    const isAtOnce = isReduced || covered;
    const goal = aside ? beside : 0;
    x.set(isAtOnce ? goal : withTiming(goal, SLIDE));
    if (!aside) y.set(isAtOnce ? 0 : withTiming(0, SLIDE));
  });
  useEffect(() => slide(), [aside, leaving, slide]);

  const { gutter } = useShellFrame();
  const isOverChat = !isAway && !covered && gutter < SIDE + width;
  const { top } = frame;
  useEffect(() => {
    if (!isOverChat) return;
    callWindow.set({
      most: top + WINDOW.height + WINDOW.sessionsHeight + CARD.extra,
      foot: () => (corner.get() < 2 ? top + fullHeight : 0),
    });
    return () => callWindow.set(null);
  }, [corner, fullHeight, isOverChat, top]);

  const createDrag = () =>
    Gesture.Pan()
      .enabled(!isAway)
      .onBegin(({ absoluteX, absoluteY }) => {
        'worklet';
        track.set(trackTo([], { x: absoluteX, y: absoluteY }));
      })
      .onStart(({ absoluteX, absoluteY }) => {
        'worklet';
        cancelAnimation(x);
        cancelAnimation(y);
        grabbed.set({ x: x.get(), y: y.get() });
        track.set(trackTo(track.get(), { x: absoluteX, y: absoluteY }));
        // The drag may have begun on a button.
        scheduleOnRN(ignoreRelease);
      })
      .onUpdate(({ translationX, translationY, absoluteX, absoluteY }) => {
        'worklet';
        if (away.get()) return;
        x.set(grabbed.get().x + translationX);
        y.set(grabbed.get().y + translationY);
        track.set(trackTo(track.get(), { x: absoluteX, y: absoluteY }));
      })
      .onEnd(() => {
        'worklet';
        if (away.get()) return;
        const room = windowRoom(frame, -keyboard.height.get(), dock.get());
        const from = cornerSpot(corner.get(), room, width, height.get());
        const now = { x: from.x + x.get(), y: from.y + y.get() };
        const speed = throwSpeed(track.get());
        const next = restingCorner(now, speed, room, width, height.get());
        const to = cornerSpot(next, room, width, height.get());
        corner.set(next);
        x.set(now.x - to.x);
        y.set(now.y - to.y);
        x.set(withSpring(0, { ...spring.pop, velocity: speed.x }));
        y.set(withSpring(0, { ...spring.pop, velocity: speed.y }));
        scheduleOnRN(rememberCorner, next);
      });

  const style = useAnimatedStyle(() => {
    const room = windowRoom(frame, -keyboard.height.get(), dock.get());
    const spot = cornerSpot(corner.get(), room, width, height.get());
    return { transform: [{ translateX: spot.x + x.get() }, { translateY: spot.y + y.get() }] };
  });
  const upright = createDrag().activeOffsetY([-UPRIGHT, UPRIGHT]).failOffsetX([-UPRIGHT, UPRIGHT]);
  return { drag: createDrag(), cardDrag: isPaged ? upright : createDrag(), style };
}
