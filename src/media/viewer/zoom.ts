import { useEffect, useMemo, useRef, useState } from 'react';
import type { View } from 'react-native';
import { useAnimatedReaction, useAnimatedStyle, withSpring } from 'react-native-reanimated';
import { scheduleOnRN, scheduleOnUI } from 'react-native-worklets';

import { usePinchWheel } from '@/platform/pinch-wheel';

import { AT_REST } from './drag';
import { fitRect, SETTLE_SPRING, type Screen } from './geometry';
import { createGestures } from './viewer-gestures';
import { keepWithin, makeValues, type ViewerValues } from './viewer-values';

/** A picture in a box of a page, which two fingers and double taps zoom as in the viewer. */
function createZoom(box: Screen, ratio: number) {
  const values = makeValues(0, undefined, [fitRect(ratio, box)], box);
  const { zoom, panX, panY, ready } = values;
  ready.set(true);

  /** Pinched smaller than it is, it comes back: there is nothing to close. */
  const close = () => {
    'worklet';
    for (const pan of [panX, panY]) pan.set(withSpring(0, SETTLE_SPRING));
    zoom.set(withSpring(1, SETTLE_SPRING));
  };
  const settlePage = () => {
    'worklet';
  };
  return { values, ...createGestures({ ...values, close, settlePage }) };
}

function reshape(values: ViewerValues, box: Screen, ratio: number) {
  'worklet';
  values.screen.set(box);
  values.fits.set([fitRect(ratio, box)]);
  keepWithin(values);
}

function rest({ zoom, panX, panY }: ViewerValues) {
  'worklet';
  zoom.set(1);
  panX.set(0);
  panY.set(0);
}

/**
 * For what stands whole in a box of this size and `zooms` while it is on view. `ratio` is its width by its height. What
 * isn't zoomed leaves one finger to the page.
 */
export function useZoom({ width, height }: Screen, ratio: number, zooms: boolean) {
  const [{ values, gesture: gestureOf, pinch }] = useState(() => createZoom({ width, height }, ratio));
  const { zoom, panX, panY } = values;
  useEffect(() => scheduleOnUI(reshape, values, { width, height }, ratio), [values, width, height, ratio]);
  useEffect(() => {
    if (!zooms) scheduleOnUI(rest, values);
  }, [values, zooms]);

  const [isZoomed, setIsZoomed] = useState(false);
  useAnimatedReaction(
    () => zoom.get() > AT_REST,
    (now, before) => {
      if (now !== (before ?? false)) scheduleOnRN(setIsZoomed, now);
    },
  );

  const gesture = useMemo(() => gestureOf({ drags: isZoomed }), [gestureOf, isZoomed]);
  const ref = useRef<View>(null);
  usePinchWheel(ref, pinch);
  const style = useAnimatedStyle(() => ({
    transform: [{ translateX: panX.get() }, { translateY: panY.get() }, { scale: zoom.get() }],
  }));
  return { ref, gesture, style, isZoomed };
}
