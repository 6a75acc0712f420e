import type { ReactElement } from 'react';
import { View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withDecay,
  type AnimatedStyle,
  type SharedValue,
} from 'react-native-reanimated';

import { clamp } from '@/foundation/clamp';

/** A finger that moved so far sideways moves the lines; so far up or down, the list. */
const DECISION = 8;

interface Lines {
  /** The widths of their numbers and of their words. */
  gutter: number;
  width: number;
  offset: SharedValue<number>;
}

interface LinesMove {
  /** Draws the lines so that they can be moved. */
  frame: (lines: ReactElement) => ReactElement;
  /** The styles of their numbers and of their words. */
  numbers: ViewStyle | null;
  moved: AnimatedStyle<ViewStyle> | null;
}

/** Moves lines by a finger, and with them all others that share their offset. */
export function useLinesMove({ gutter, width, offset }: Lines): LinesMove {
  const laidOut = useSharedValue(0);
  const start = useSharedValue(0);
  /** How far the lines may move to the left. */
  const roomIn = (shown: number) => {
    'worklet';
    return shown === 0 ? width : Math.max(0, width + gutter - shown);
  };
  const pan = Gesture.Pan()
    .activeOffsetX([-DECISION, DECISION])
    .failOffsetY([-DECISION, DECISION])
    .onStart(() => {
      cancelAnimation(offset);
      start.set(Math.min(roomIn(laidOut.get()), offset.get()));
    })
    .onUpdate(({ translationX }) => {
      offset.set(clamp(start.get() - translationX, 0, roomIn(laidOut.get())));
    })
    .onEnd(({ velocityX }) => {
      const room = roomIn(laidOut.get());
      if (room > 0) offset.set(withDecay({ velocity: -velocityX, clamp: [0, room] }));
    });
  const moved = useAnimatedStyle(() => ({
    transform: [{ translateX: -Math.min(roomIn(laidOut.get()), offset.get()) }],
  }));

  return {
    frame: (lines) => (
      <GestureDetector gesture={pan}>
        <View onLayout={({ nativeEvent }) => laidOut.set(nativeEvent.layout.width)}>{lines}</View>
      </GestureDetector>
    ),
    numbers: null,
    moved,
  };
}
