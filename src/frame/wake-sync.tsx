/*
 * Listens to the app state while mounted and turns each return from the background into two
 * things: the backJustNow flag, raised for WATCH_MS, and a wake of the client's socket. Going to
 * the background stops the wake before it, so two never run side by side.
 */
import { useConvex } from 'convex/react';
import { useEffect } from 'react';

import { backJustNow } from '@/app-state/back-just-now';
import { appState } from '@/platform/app-state';

import { socketOf } from './socket-handle';
import { tokens } from './token-share';
import { wake, WATCH_MS } from './wake';

/** Wakes the backend connection whenever the app returns from the background. */
export function WakeSync() {
  const client = useConvex();

  useEffect(() => {
    // A mount in the background counts as being away, so the first 'active' is already a return.
    let wasAway = appState.get() === 'background';
    let stopWake: (() => void) | undefined;
    let flagTimer: ReturnType<typeof setTimeout> | undefined;

    const sleep = () => {
      stopWake?.();
      stopWake = undefined;
    };

    // 'inactive' matches neither branch, so wasAway survives the way background, inactive, active.
    const unsubscribe = appState.subscribe((state) => {
      if (state === 'background') {
        wasAway = true;
        sleep();
      } else if (state === 'active' && wasAway) {
        wasAway = false;
        backJustNow.set(true);
        clearTimeout(flagTimer);
        flagTimer = setTimeout(() => backJustNow.set(false), WATCH_MS);
        const socket = socketOf(client);
        if (socket) stopWake = wake(socket, tokens);
      }
    });

    // The flag outlives this component, so it is lowered here: its timer has just been cleared.
    return () => {
      unsubscribe();
      sleep();
      clearTimeout(flagTimer);
      backJustNow.set(false);
    };
  }, [client]);

  return null;
}
