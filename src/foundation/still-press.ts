import { useCallback, useEffect, useRef, useState } from 'react';
import type { View } from 'react-native';

import { tellDrawnTop } from '@/platform/drawn-top';
import { isByKey } from '@/platform/taps';

/** In milliseconds: so long a finger may have been on its way to what stood there before. */
const ON_THE_WAY = 400;
const LOOK_EVERY_MS = 100;
/** In points. */
const STILL = 4;

/**
 * For buttons that can be pushed from their place, by a reply that grows or a card that comes or goes, and mustn't be pressed
 * in place of others. `view` is the ref of a view that moves with them, and takes no touch until it has stood still. What
 * may have moved since it was last looked at is looked at once more by `ifStill`, before it acts.
 */
export function useStillPress() {
  const view = useRef<View>(null);
  const place = useRef({ top: Number.NaN, since: -Infinity });
  const [isStill, setIsStill] = useState(false);
  const look = useCallback((then: () => void) => {
    if (!view.current) return;
    tellDrawnTop(view.current, (top) => {
      const now = performance.now();
      if (!(Math.abs(top - place.current.top) < STILL)) place.current = { top, since: now };
      setIsStill(now - place.current.since >= ON_THE_WAY);
      then();
    });
  }, []);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    // A page that nobody sees tells nothing until it is seen again.
    const follow = () => look(() => void (timer = setTimeout(follow, LOOK_EVERY_MS)));
    follow();
    return () => clearTimeout(timer);
  }, [look]);
  const ifStill = (act: () => void) => {
    if (isByKey()) return act();
    const pressedAt = performance.now();
    look(() => pressedAt - place.current.since >= ON_THE_WAY && act());
  };
  return { view, isStill, ifStill };
}
