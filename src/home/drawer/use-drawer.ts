import { useLayoutEffect } from 'react';
import { useAnimatedReaction } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { PAGE } from '@/app-state/shell-geometry';
import { ARRIVED, type Drawer, type DrawerFrame } from './drawer';
import { useFrameProbe } from './frame-probe';

/** Keeps the drawer in step with the window and tells where it arrives. */
export function useDrawer(drawer: Drawer, { width, travel, dockedEdge, canPull }: DrawerFrame): void {
  const { frame, progress, pull, held, headed, arrive } = drawer;
  const { onSettle } = drawer.events;

  useLayoutEffect(() => {
    frame.set({ width, travel, dockedEdge, canPull });
  }, [frame, width, travel, dockedEdge, canPull]);

  const isDocked = dockedEdge !== null;
  useLayoutEffect(() => {
    if (!isDocked) return;
    headed.set(PAGE.chat);
    progress.set(PAGE.chat);
  }, [isDocked, headed, progress]);

  useAnimatedReaction(
    () => pull.get() >= frame.get().width * (1 - ARRIVED),
    (isIn, wasIn) => {
      if (isIn && !wasIn) arrive();
    },
  );

  // A spring's last bit can't be seen, so its end would come late.
  useAnimatedReaction(
    () => (!held.get() && Math.abs(progress.get() - headed.get()) <= ARRIVED ? headed.get() : null),
    (page, before) => {
      if (page !== null && page !== before) scheduleOnRN(onSettle, page);
    },
  );

  useFrameProbe('drawer', progress);
}
