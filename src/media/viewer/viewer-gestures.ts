/*
 * Builds the gestures of the viewer and passes what they report to the drag, the pinch or the
 * double-tap zoom. One set of shared values serves all of them, and `pinching` is given to both
 * drag and pinch so that each can know of the other. The callbacks work on the UI thread, and only
 * a single tap is handed back to React.
 */
import { Gesture } from 'react-native-gesture-handler';
import { makeMutable, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { throwSpeed, trackTo, type Track } from '@/controls/throw-speed';
import { clamp } from '@/foundation/clamp';
import { ease } from '@/foundation/motion';

import { AT_REST, createDrag } from './drag';
import { doubleTapZoom, panBounds } from './geometry';
import { createPinch } from './pinch';
import type { Movable } from './viewer-values';

const DRAG_START = 10;
const DOUBLE_TAP_REACH = 24;
const SINGLE_TAP_REACH = 12;
const DOUBLE_TAP_MS = 280;

/**
 * A toggle: any zoom above rest goes back to 1 with the pan at 0, otherwise it zooms in around the
 * tapped point. Nothing happens before the opening has ended or when the active page has no fit.
 */
function zoomAt({ ready, zoom, panX, panY, fits, active, screen }: Movable, x: number, y: number) {
  'worklet';
  if (!ready.get()) return;
  const timing = { duration: DOUBLE_TAP_MS, easing: ease };
  if (zoom.get() > AT_REST) {
    for (const pan of [panX, panY]) pan.set(withTiming(0, timing));
    zoom.set(withTiming(1, timing));
    return;
  }
  const fit = fits.get()[active.get()];
  if (!fit) return;
  const { width, height } = screen.get();
  const target = doubleTapZoom(fit, screen.get());
  const bounds = panBounds(fit, target, screen.get());
  zoom.set(withTiming(target, timing));
  // Keeps the tapped point in place, measured from the middle. On a width of 400, a tap at 300
  // with target 2 gives 100 * (1 - 2) = -100, and the point stays at 100 * 2 - 100 = 100. The
  // clamp wins near an edge, so no gap opens beside the picture.
  panX.set(withTiming(clamp((x - width / 2) * (1 - target), -bounds.x, bounds.x), timing));
  panY.set(withTiming(clamp((y - height / 2) * (1 - target), -bounds.y, bounds.y), timing));
}

/** Everything that fingers do to the pictures. `pinch` is also led by a trackpad. */
export function createGestures(motion: Movable, onTap?: () => void) {
  const { ready } = motion;
  const pinching = makeMutable(false);
  const drag = createDrag(motion, pinching);
  const pinch = createPinch(motion, pinching);
  /** Where the finger came down: a drag is told of what follows its first points only. */
  const down = makeMutable({ x: 0, y: 0 });
  const track = makeMutable<Track>([]);

  /** Without drags one finger is left to what is around the pictures. */
  const gesture = ({ drags }: { drags: boolean }) => {
    const panGesture = Gesture.Pan()
      .enabled(drags)
      .maxPointers(1)
      .minDistance(DRAG_START)
      .onBegin(({ absoluteX, absoluteY }) => {
        down.set({ x: absoluteX, y: absoluteY });
        track.set(trackTo([], down.get()));
      })
      .onStart(({ absoluteX, absoluteY }) => {
        track.set(trackTo(track.get(), { x: absoluteX, y: absoluteY }));
        // The pan starts only after some distance, so the drag first gets the whole way from the
        // touch down, and then single steps.
        drag.begin(absoluteX - down.get().x, absoluteY - down.get().y);
      })
      .onUpdate(({ absoluteX, absoluteY }) => {
        // Must be read before the track takes the new point, or the step would be measured from
        // that point itself.
        const last = track.get().at(-1)!;
        track.set(trackTo(track.get(), { x: absoluteX, y: absoluteY }));
        drag.move(absoluteX - last.x, absoluteY - last.y);
      })
      .onEnd((_, isDone) => {
        const { x, y } = throwSpeed(track.get());
        // The last argument is true when the gesture was cancelled or failed instead of ending by
        // release.
        drag.end(x, y, !isDone);
      });

    const pinchGesture = Gesture.Pinch()
      .onStart(({ scale, focalX, focalY }) => pinch.begin(scale, focalX, focalY))
      .onUpdate(({ scale, focalX, focalY }) => pinch.move(scale, focalX, focalY))
      .onEnd(() => pinch.end());

    const doubleTap = Gesture.Tap()
      .numberOfTaps(2)
      .maxDistance(DOUBLE_TAP_REACH)
      .onEnd(({ x, y }, isDone) => {
        if (isDone) zoomAt(motion, x, y);
      });
    const singleTap = Gesture.Tap()
      .maxDistance(SINGLE_TAP_REACH)
      .onEnd((_, isDone) => {
        if (isDone && ready.get() && onTap) scheduleOnRN(onTap);
      });

    // `Exclusive` makes the single tap wait until a double tap is ruled out, so a double tap never
    // also calls `onTap`.
    return Gesture.Simultaneous(pinchGesture, panGesture, Gesture.Exclusive(doubleTap, singleTap));
  };
  return { gesture, pinch };
}
