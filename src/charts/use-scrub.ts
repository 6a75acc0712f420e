/*
 * Follows a finger over a plot and tells which target lies nearest. A sideways swipe and a held
 * finger race to start the reading, and both run the same worklets on the UI thread. These compare
 * against `current` and cross over to the script only when the target changes, where `report`
 * updates the store and gives a tick. No target is -1 on the UI side and null in the store.
 */
import { useEffect, useState } from 'react';
import { Gesture, type PanGesture } from 'react-native-gesture-handler';
import { useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { detent } from '@/foundation/haptics';
import { createStore } from '@/foundation/store';
import { usePagerGesture, useRowNear } from '@/foundation/visibility';

import { flatTargets, nearest, type ScrubTargets } from './nearest';

/** So far sideways is a swipe over the chart; as far up or down it scrolls. */
const SWIPE = 8;
const HOLD_MS = 250;

/** A finger that reads a plot. Its movements stay off the script; only another target is told, through `picked`. */
export function useScrub(targets: ScrubTargets) {
  const { axis } = targets;
  const list = flatTargets(targets);
  const [picked] = useState(() => createStore<number | null>(null));
  const current = useSharedValue(-1);
  const finger = useSharedValue({ x: 0, y: 0 });
  const places = useSharedValue(list);
  // The worklets read this shared copy, so a new layout has to be handed over before they can find
  // its targets.
  useEffect(() => places.set(list), [list, places]);

  const isNear = useRowNear();
  const pager = usePagerGesture();

  const report = (index: number) => {
    picked.set(index < 0 ? null : index);
    if (index >= 0) detent();
  };
  const follow = ({ x, y }: { x: number; y: number }) => {
    'worklet';
    finger.set({ x, y });
    const index = nearest(places.get(), axis, x, y);
    // Movement within one target ends here. Otherwise each step of the finger would schedule a
    // report and a tick.
    if (index === current.get()) return;
    current.set(index);
    scheduleOnRN(report, index);
  };
  const clear = () => {
    'worklet';
    if (current.get() === -1) return;
    current.set(-1);
    scheduleOnRN(report, -1);
  };

  const reading = (pan: PanGesture) => {
    pan.enabled(isNear).onStart(follow).onUpdate(follow).onEnd(clear);
    // The pager waits until this pan has failed, so a swipe across the chart does not turn the
    // page as well.
    return pager ? pan.blocksExternalGesture(pager) : pan;
  };
  // A move of 9 sideways and 3 down starts reading; 3 sideways and 9 down fails and leaves the
  // touch to scrolling.
  const swipe = reading(Gesture.Pan().activeOffsetX([-SWIPE, SWIPE]).failOffsetY([-SWIPE, SWIPE]));
  const hold = reading(Gesture.Pan().activateAfterLongPress(HOLD_MS));
  return { gesture: Gesture.Race(swipe, hold), picked, current, finger };
}
