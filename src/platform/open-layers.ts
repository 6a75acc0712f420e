import { useEffect } from 'react';

import { useSteadyCallback } from './steady-callback';

interface Layer {
  /** Closes it as the person would: it may ask first. */
  close: () => void;
  /** Comes once it is closed. */
  closed: Promise<void>;
}

/** What a phone lays over the app's screens, the topmost last. */
const layers: Layer[] = [];

/** For each of them, as long as it is open. */
export function useLayerOpen(onClose: () => void, isOpen = true): void {
  const close = useSteadyCallback(onClose);
  useEffect(() => {
    if (!isOpen) return;
    let tellClosed = () => {};
    const layer = { close, closed: new Promise<void>((resolve) => (tellClosed = resolve)) };
    layers.push(layer);
    return () => {
      layers.splice(layers.indexOf(layer), 1);
      tellClosed();
    };
  }, [close, isOpen]);
}

export const topLayer = (): Layer | undefined => layers.at(-1);
