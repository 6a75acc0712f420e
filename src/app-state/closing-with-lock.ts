import { useEffect } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';

/** The thread whose words are on screen. */
let shown: string | null = null;

/** For the page of a thread, as long as it is in front. */
export function useShownThread(threadId: string | null, isInFront: boolean): void {
  useEffect(() => {
    if (!isInFront) return;
    shown = threadId;
    return () => void (shown === threadId && (shown = null));
  }, [threadId, isInFront]);
}

const listeners = new Set<(threadId: string, isShown: boolean) => void>();

/**
 * For whoever has words of threads: `act` is called when the lock of one shuts, here or on another device. Gives what ends
 * that.
 */
function whenShut(act: (threadId: string, isShown: boolean) => void): () => void {
  listeners.add(act);
  return () => void listeners.delete(act);
}

/** For what shows words of the thread on screen outside of its page, such as an opened file: it would still be there to read. */
export const closesWithLock = (close: () => void) => whenShut((_, isShown) => isShown && close());

/** The same as long as the calling component is drawn. */
export function useClosesWithLock(close: () => void): void {
  const steady = useSteadyCallback(close);
  useEffect(() => closesWithLock(steady), [steady]);
}

/** For what shows words of threads that need not be on screen: `act` is told which lock shuts. */
export function useWhenShut(act: (threadId: string) => void): void {
  const steady = useSteadyCallback(act);
  useEffect(() => whenShut(steady), [steady]);
}

export const tellShut = (threadId: string) => [...listeners].forEach((act) => act(threadId, threadId === shown));
