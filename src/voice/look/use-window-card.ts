import { useEffect, useState } from 'react';
import { cancelAnimation, useDerivedValue, useSharedValue, withSpring } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { spring } from '@/foundation/motion';
import { useReducedMotion } from '@/foundation/reduced-motion';

import { CARD, WINDOW } from './window-geometry';

/** How the window of a call grows for its pictures and its coding work. */
export function useWindowCard(isOpen: boolean, hasSessions: boolean) {
  const isReduced = useReducedMotion();
  const [mounted, setMounted] = useState(isOpen);
  if (isOpen && !mounted) setMounted(true);
  if (!isOpen && mounted && isReduced) setMounted(false);

  const progress = useSharedValue(isOpen ? 1 : 0);
  useEffect(() => {
    if (isReduced) progress.set(isOpen ? 1 : 0);
    else if (isOpen) progress.set(withSpring(1, spring.pop));
    else
      progress.set(
        withSpring(0, spring.shut, (isOver) => {
          'worklet';
          if (isOver) scheduleOnRN(setMounted, false);
        }),
      );
    return () => cancelAnimation(progress);
  }, [isOpen, isReduced, progress]);

  const rest = WINDOW.height + (hasSessions ? WINDOW.sessionsHeight : 0);
  const extra = useDerivedValue(() => Math.max(0, progress.get()) * CARD.extra);
  const height = useDerivedValue(() => rest + extra.get());
  return { mounted, progress, extra, height, fullHeight: rest + (isOpen ? CARD.extra : 0) };
}
