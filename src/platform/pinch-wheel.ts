import type { RefObject } from 'react';
import type { View } from 'react-native';

/** Places in the view, in points; `scale` is told from the beginning of the pinch. */
interface WheelPinch {
  begin: (scale: number, x: number, y: number) => void;
  move: (scale: number, x: number, y: number) => void;
  end: () => void;
}

/** Hears two fingers pinch on a trackpad. The functions must stay the same. Phones have none. */
export function usePinchWheel(_view: RefObject<View | null>, _pinch: WheelPinch): void {}
