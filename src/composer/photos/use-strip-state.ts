import { useEffect, useEffectEvent, useState, type RefObject } from 'react';
import { PixelRatio, type HostInstance, type View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { useStore } from '@/foundation/store';
import { appState } from '@/platform/app-state';
import { windowRectNow } from '@/platform/view-rects';

import { layoutStrip } from './strip-geometry';
import { createStripLife } from './strip-life';
import type { StripMoves } from './use-strip-motion';

interface Options {
  open: boolean;
  onClose: () => void;
  plusRef: RefObject<View | null>;
  capsuleRef: RefObject<View | null>;
  moves: StripMoves;
}

const rectOf = ({ current }: RefObject<View | null>) => current && windowRectNow(current as unknown as HostInstance);

/** Opens and closes the strip as its owner wishes. */
export function useStripState({ open, onClose, plusRef, capsuleRef, moves }: Options) {
  const [life] = useState(() => createStripLife(moves));
  const { geometry, round } = useStore(life.view);
  const { top } = useSafeAreaInsets();

  const show = useEffectEvent(() => {
    const plus = rectOf(plusRef);
    const capsule = rectOf(capsuleRef);
    if (plus?.width && capsule?.width) life.open(layoutStrip(plus, capsule, top, PixelRatio.get()));
    else onClose();
  });
  useEffect(() => {
    if (open) show();
    else life.shut();
  }, [open, life]);
  useEffect(() => () => life.end(), [life]);

  const isDrawn = geometry !== null;
  const close = useEffectEvent(() => onClose());
  useEffect(() => {
    if (!isDrawn) return;
    return appState.subscribe((state) => {
      if (state === 'background') close();
    });
  }, [isDrawn]);

  return {
    geometry,
    round,
    handleLayout: life.laidOut,
    /** Closes the strip, and does what was chosen once it is gone. */
    closeThen(act: () => void) {
      life.then(act);
      onClose();
    },
  };
}
