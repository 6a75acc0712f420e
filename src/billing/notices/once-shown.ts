import { useEffect } from 'react';

import { appState } from '@/platform/app-state';
import { MOTION_MS } from '@/platform/taps';
import { useSteadyCallback } from '@/platform/steady-callback';

/** Acts once for each notice that a person had before their eyes: its sheet has come up, and the app is in front. */
export function useOnceShown(notice: string | undefined, act: () => void): void {
  const note = useSteadyCallback(act);
  useEffect(() => {
    if (notice === undefined) return;
    let stop = () => {};
    const timer = setTimeout(() => {
      if (appState.get() === 'active') return note();
      stop = appState.subscribe((state) => {
        if (state !== 'active') return;
        stop();
        note();
      });
    }, MOTION_MS);
    return () => {
      clearTimeout(timer);
      stop();
    };
  }, [note, notice]);
}
