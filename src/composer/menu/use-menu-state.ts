import { useEffect, useLayoutEffect, useState } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useDockBottom } from '@/app-state/shell-geometry';
import { useStore } from '@/foundation/store';
import { useSteadyCallback } from '@/platform/steady-callback';
import { appState } from '@/platform/app-state';
import { onBackButton } from '@/platform/back-button';
import { holdTouchesHere } from '@/platform/taps';

import { measureAnchors, type Anchors } from './anchors';
import type { MenuShape, Surroundings } from './geometry';
import { createMenuLife, type MenuPanel } from './menu-life';
import { useMenuMotion } from './use-menu-motion';

interface Options extends Anchors {
  open: boolean;
  onClose: () => void;
  shape: MenuShape;
}

/** Runs one menu: opens it around the composer, and closes it with the phone's back button or when the app is left. */
export function useMenuState({ open, onClose, plusRef, capsuleRef, shape }: Options) {
  const motion = useMenuMotion();
  const [life] = useState(() => createMenuLife(motion.moves));
  const { geometry, round, panel, panelUp } = useStore(life.view);
  const { width, height } = useWindowDimensions();
  const { top: safeTop } = useSafeAreaInsets();
  const dockBottom = useDockBottom();

  const measure = (): Surroundings | null => {
    const anchors = measureAnchors({ plusRef, capsuleRef });
    return anchors && { ...anchors, window: { width, height }, safeTop, dockBottom };
  };

  const turn = useSteadyCallback((isOpen: boolean) => {
    if (!isOpen) return life.shut();
    const around = measure();
    if (around) life.open(around, shape);
    else onClose();
  });
  useLayoutEffect(() => turn(open), [turn, open]);
  useEffect(() => life.end, [life]);

  const { rows, dropRows, width: cardWidth } = shape;
  useLayoutEffect(() => life.reshape({ rows, dropRows, width: cardWidth }), [life, rows, dropRows, cardWidth]);

  const follow = useSteadyCallback(() => {
    const around = measure();
    if (around) life.moveTo(around, shape);
  });
  useLayoutEffect(() => follow(), [follow, width, height]);

  const isShown = geometry !== null;
  const back = useSteadyCallback(() => {
    if (panelUp) life.backToRows();
    else onClose();
  });
  const close = useSteadyCallback(onClose);
  useEffect(() => {
    if (!isShown) return;
    const stops = [
      onBackButton(() => {
        back();
        return true;
      }),
      appState.subscribe((state) => {
        if (state === 'background') close();
      }),
    ];
    return () => stops.forEach((stop) => stop());
  }, [isShown, back, close]);

  return {
    motion,
    geometry,
    round,
    panel,
    panelUp,
    windowSize: { width, height },
    back,
    handleLayout: life.laidOut,
    // The second tap of two would choose what comes to lie there.
    showPanel(next: MenuPanel) {
      holdTouchesHere();
      life.showPanel(next);
    },
    backToRows() {
      holdTouchesHere();
      life.backToRows();
    },
    shutNow: life.shut,
    closeThen(act: () => void) {
      life.shutThen(act);
      onClose();
    },
  };
}

export type MenuState = ReturnType<typeof useMenuState>;
