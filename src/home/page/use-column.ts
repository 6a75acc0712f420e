import { useRef, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import {
  Easing,
  useDerivedValue,
  useSharedValue,
  withSpring,
  withTiming,
  type SharedValue,
} from 'react-native-reanimated';

import { useKeyboardLift } from '@/foundation/keyboard-lift';
import { spring } from '@/foundation/motion';

import { columnOffset } from './column';
import { rowsThatFit } from './suggestion-list';
import { SHOWN_SUGGESTIONS } from './suggestions';

const GLIDE = { duration: 320, easing: Easing.out(Easing.cubic) };

/**
 * Where the greeting stands in its area. It is placed once both have been measured, and glides when something changes
 * after that. All heights are in points.
 */
export function useColumn(startersRoom: number, composerRise: SharedValue<number>, isShort: boolean) {
  const { progress } = useKeyboardLift();
  const area = useSharedValue(0);
  const block = useSharedValue(0);
  const room = useDerivedValue(() => withTiming(startersRoom, GLIDE));
  const offset = useDerivedValue(() =>
    columnOffset(area.get(), block.get(), room.get(), composerRise.get(), progress.get()),
  );

  const [isPlaced, setPlaced] = useState(false);
  const [startersThatFit, setStartersThatFit] = useState(SHOWN_SUGGESTIONS);
  const heights = useRef({ area: 0, block: 0 });
  const areKnown = () => heights.current.area > 0 && heights.current.block > 0;
  const noteHeights = () => {
    if (!areKnown()) return;
    setPlaced(true);
    // On a page that a keyboard makes shorter they are hidden, and come back as they were.
    if (!isShort) setStartersThatFit(rowsThatFit(heights.current.area - heights.current.block));
  };

  const measureArea = ({ nativeEvent }: LayoutChangeEvent) => {
    const { height } = nativeEvent.layout;
    area.set(areKnown() ? withSpring(height, spring.glide) : height);
    heights.current.area = height;
    noteHeights();
  };
  const measureBlock = ({ nativeEvent }: LayoutChangeEvent) => {
    const { height } = nativeEvent.layout;
    block.set(areKnown() ? withTiming(height, GLIDE) : height);
    heights.current.block = height;
    noteHeights();
  };

  return { offset, isPlaced, startersThatFit, measureArea, measureBlock };
}
