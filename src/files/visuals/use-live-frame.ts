import { useEffect, useState, useSyncExternalStore, type RefObject } from 'react';
import { Dimensions, type View } from 'react-native';

import { useRowNear } from '@/foundation/visibility';
import { useSteadyCallback } from '@/platform/steady-callback';
import { windowRectNow } from '@/platform/view-rects';

import { createLiveFrames } from './live-frames';

/** A thread that is flung past starts no frames. */
const WAIT_MS = 120;

const frames = createLiveFrames(() => Dimensions.get('window').height);
let lastId = 0;
const nextId = () => ++lastId;

/**
 * Whether a card may run its frame now. The box tells where the card is when more want to than can; a card that shows a
 * notice in place of its page leaves its turn to others, and keeps the notice. One that was touched goes on out of sight.
 */
export function useLiveFrame(ready: boolean, box: RefObject<View | null>, hasNotice: boolean) {
  const [id] = useState(nextId);
  const [isTouched, setTouched] = useState(false);
  const isNear = useRowNear();
  const wanted = ready && (isNear || isTouched);
  useEffect(() => {
    if (!wanted) return;
    const place = () => {
      const rect = box.current && windowRectNow(box.current);
      return rect && { top: rect.y, bottom: rect.y + rect.height };
    };
    const timer = setTimeout(() => frames.claim(id, place), WAIT_MS);
    return () => {
      clearTimeout(timer);
      frames.release(id);
    };
  }, [box, id, wanted]);
  useEffect(() => frames.rest(id, hasNotice), [hasNotice, id]);
  const runs = useSyncExternalStore(frames.subscribe, () => frames.runs(id));
  const isOn = wanted && runs;
  if (isTouched && !isOn) setTouched(false);
  const touch = useSteadyCallback(() => {
    frames.touch(id);
    setTouched(true);
  });
  return { isOn, touch };
}
