import { Gesture } from 'react-native-gesture-handler';
import type { SharedValue } from 'react-native-reanimated';

import { usePagerGesture } from '@/foundation/visibility';

/**
 * The page itself moves and zooms the diagram, and gets all touches. These only keep the pager of the screen still
 * meanwhile.
 */
export function useDiagramHands(zoomed: SharedValue<boolean>, enabled: boolean) {
  const pager = usePagerGesture();
  const pinch = Gesture.Pinch().enabled(enabled).cancelsTouchesInView(false);
  const pan = Gesture.Pan()
    .enabled(enabled)
    .minDistance(2)
    .cancelsTouchesInView(false)
    .onTouchesDown((_, state) => {
      if (!zoomed.get()) state.fail();
    });
  return Gesture.Simultaneous(pinch, pager ? pan.blocksExternalGesture(pager) : pan);
}
