import type { RefObject } from 'react';
import type { View } from 'react-native';

/** Distances in points, the speed in points a second; to the right is positive, as with a finger. */
export interface WheelSwipe {
  onStart: (x: number, way: 1 | -1) => void;
  onMove: (distance: number) => void;
  onEnd: (speed: number) => void;
}

/** Hears two fingers swipe sideways on a trackpad. The functions must stay the same. Phones have none. */
export function useWheelSwipe(_view: RefObject<View | null>, _swipe: WheelSwipe): void {}
