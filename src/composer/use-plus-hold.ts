import { Gesture } from 'react-native-gesture-handler';
import { scheduleOnRN } from 'react-native-worklets';

import { usePagerGesture } from '@/foundation/visibility';
import { ignoreRelease } from '@/platform/taps';

const HOLD_MS = 350;

interface Point {
  /** In the window. */
  x: number;
  y: number;
}

export interface HoldHandlers {
  onHold: () => void;
  onHoldMove: (point: Point) => void;
  /** Without a point the gesture was called off. */
  onHoldEnd: (point: Point | null) => void;
}

/** Holding a button, and then leading what opened with the same finger. Without handlers it is off. */
export function usePlusHold(hold: HoldHandlers | undefined) {
  const pager = usePagerGesture();
  const begin = () => {
    // Something else lies under the finger by then.
    ignoreRelease();
    hold?.onHold();
  };
  const move = (x: number, y: number) => hold?.onHoldMove({ x, y });
  const end = (x: number, y: number, isDone: boolean) => hold?.onHoldEnd(isDone ? { x, y } : null);

  const gesture = Gesture.Pan()
    .enabled(hold !== undefined)
    .maxPointers(1)
    .activateAfterLongPress(HOLD_MS)
    .onStart(() => {
      'worklet';
      scheduleOnRN(begin);
    })
    .onUpdate(({ absoluteX, absoluteY }) => {
      'worklet';
      scheduleOnRN(move, absoluteX, absoluteY);
    })
    .onEnd(({ absoluteX, absoluteY }, isDone) => {
      'worklet';
      scheduleOnRN(end, absoluteX, absoluteY, isDone);
    });
  return pager ? gesture.blocksExternalGesture(pager) : gesture;
}
