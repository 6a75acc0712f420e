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

const listeners = new Set<() => void>();

/**
 * For what shows words of the thread on screen outside of its page, such as an opened file: once the lock has shut, it would
 * still be there to read. Gives what ends that.
 */
export function closesWithLock(close: () => void): () => void {
  listeners.add(close);
  return () => void listeners.delete(close);
}

/** The same as long as the calling component is drawn. */
export function useClosesWithLock(close: () => void): void {
  const steady = useSteadyCallback(close);
  useEffect(() => closesWithLock(steady), [steady]);
}

/** The lock of a thread has shut, here or on another device. */
export function tellShut(threadId: string): void {
  if (threadId === shown) [...listeners].forEach((close) => close());
}
