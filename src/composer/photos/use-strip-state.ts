/*
 * Ties the owner's open flag to the life of the strip. Opening measures the anchors, lays the
 * strip out and hands it to the life object; closing asks that object to shut. The geometry it
 * returns outlasts the flag, because the strip is drawn until it has shrunk.
 */
import { useEffect, useState } from 'react';
import { PixelRatio } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useStore } from '@/foundation/store';
import { appState } from '@/platform/app-state';
import { useSteadyCallback } from '@/platform/steady-callback';

import { measureAnchors, type Anchors } from '../menu/anchors';
import { layoutStrip } from './strip-geometry';
import { createStripLife } from './strip-life';
import type { StripMoves } from './use-strip-motion';

interface Options extends Anchors {
  open: boolean;
  onClose: () => void;
  moves: StripMoves;
}

/** Opens and closes the strip as its owner wishes. */
export function useStripState({ open, onClose, plusRef, capsuleRef, moves }: Options) {
  const [life] = useState(() => createStripLife(moves));
  const { geometry, round } = useStore(life.view);
  const { top } = useSafeAreaInsets();

  const show = useSteadyCallback(() => {
    // Without measured anchors there is no place to grow from, so the owner is told to close
    // again.
    const anchors = measureAnchors({ plusRef, capsuleRef });
    if (anchors) life.open(layoutStrip(anchors.plus, anchors.capsule, top, PixelRatio.get()));
    else onClose();
  });
  // On a first render with open false, shut finds no geometry and starts no animation.
  useEffect(() => {
    if (open) show();
    else life.shut();
  }, [open, life, show]);
  useEffect(() => () => life.end(), [life]);

  const isDrawn = geometry !== null;
  const close = useSteadyCallback(() => onClose());
  // Listens while the strip is drawn, so also during its shrinking.
  useEffect(() => {
    if (!isDrawn) return;
    return appState.subscribe((state) => {
      if (state === 'background') close();
    });
  }, [close, isDrawn]);

  return {
    geometry,
    round,
    handleLayout: life.laidOut,
    /** Closes the strip, and does what was chosen once it is gone. */
    closeThen(act: () => void) {
      // Registered before the owner hears of the closing, so that the act is already waiting when
      // the strip goes.
      life.then(act);
      onClose();
    },
  };
}
