import { Gesture } from 'react-native-gesture-handler';
import { useSharedValue, withSpring, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { wayAtStart } from '@/controls/slide-gestures';
import { throwSpeed, trackTo, type Track } from '@/controls/throw-speed';
import { commit } from '@/foundation/haptics';
import { spring } from '@/foundation/motion';
import { usePagerGesture } from '@/foundation/visibility';

/** A row released beyond this share of its width is dismissed. */
const DISMISS_SHARE = 0.32;
/** And so is one flung to the left faster than this, in points a second. */
const DISMISS_VELOCITY = -700;
const SLIDE_OUT_MS = 180;

/** In points: the swipe begins after so much to the left; a finger that moves otherwise never gets the row. */
const SLOP = 12;
const SLOP_DOWN = 10;

/** Lets a row be swiped away to the left. `x` is its shift, `width` has to be told. */
export function useDismissSwipe(isEnabled: boolean, onDismiss: () => void) {
  const pager = usePagerGesture();
  const x = useSharedValue(0);
  const width = useSharedValue(0);
  const isPast = useSharedValue(false);
  /** Where the finger came down, and how far it was when the swipe began. */
  const down = useSharedValue(0);
  const ahead = useSharedValue(0);
  const track = useSharedValue<Track>([]);

  const move = (distance: number) => {
    'worklet';
    x.set(Math.min(0, distance));
    const isNowPast = x.get() < -width.get() * DISMISS_SHARE;
    if (isNowPast && !isPast.get()) scheduleOnRN(commit);
    isPast.set(isNowPast);
  };

  const swipe = Gesture.Pan()
    .enabled(isEnabled)
    .activeOffsetX(-SLOP)
    .failOffsetX(SLOP)
    .failOffsetY([-SLOP_DOWN, SLOP_DOWN])
    .onBegin(({ absoluteX, absoluteY }) => {
      'worklet';
      down.set(absoluteX);
      track.set(trackTo([], { x: absoluteX, y: absoluteY }));
    })
    .onStart(({ absoluteX, absoluteY }) => {
      'worklet';
      ahead.set(wayAtStart(down.get(), absoluteX, SLOP));
      track.set(trackTo(track.get(), { x: absoluteX, y: absoluteY }));
      move(ahead.get());
    })
    .onUpdate(({ translationX, absoluteX, absoluteY }) => {
      'worklet';
      track.set(trackTo(track.get(), { x: absoluteX, y: absoluteY }));
      move(ahead.get() + translationX);
    })
    .onEnd(() => {
      'worklet';
      const isFlung = !isPast.get() && throwSpeed(track.get()).x < DISMISS_VELOCITY;
      const isFar = isPast.get() || isFlung;
      isPast.set(false);
      if (isFlung) scheduleOnRN(commit);
      if (!isFar) {
        x.set(withSpring(0, spring.settle));
        return;
      }
      x.set(
        withTiming(-width.get(), { duration: SLIDE_OUT_MS }, (isOut) => {
          'worklet';
          if (isOut) scheduleOnRN(onDismiss);
        }),
      );
    });

  return { gesture: pager ? swipe.blocksExternalGesture(pager) : swipe, x, width };
}
