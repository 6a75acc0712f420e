import { usePathname } from 'expo-router';
import { useEffect, useState } from 'react';
import { useAnimatedReaction, type SharedValue } from 'react-native-reanimated';

import { homeMark, homeStanding, isLaunching, useLaunching } from '@/app-state/launch';

interface MarkPlace {
  /** The mark's centre in the window. */
  x: number;
  y: SharedValue<number>;
  size: number;
}

/**
 * While the app launches, tells where the page's mark is, so that the splash's can fly there. A page that is first
 * drawn later has no part in the launch.
 */
export function useLaunchTarget(isPlaced: boolean, { x, y, size }: MarkPlace) {
  const [launchedAtMount] = useState(isLaunching);
  const isLaunchStill = useLaunching();
  const isTarget = launchedAtMount && isLaunchStill && isPlaced;

  useEffect(() => {
    if (!launchedAtMount) return;
    if (homeStanding.get() === 'gone') homeStanding.set('unknown');
    return () => homeStanding.set('gone');
  }, [launchedAtMount]);

  useAnimatedReaction(
    () => (isTarget ? y.get() : null),
    (now) => {
      if (now !== null) homeMark.set({ x, y: now, size });
    },
    [isTarget, x, size],
  );

  // A link has opened a screen over it, and the splash's mark would fly over that.
  const isCovered = usePathname() !== '/';
  useEffect(() => {
    if (!isTarget) return;
    homeStanding.set(isCovered ? 'gone' : 'standing');
    return () => homeMark.set(null);
  }, [isCovered, isTarget]);
}
