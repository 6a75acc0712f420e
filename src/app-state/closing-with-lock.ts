import { useEffect } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';

const listeners = new Set<() => void>();

/**
 * For what shows a thread's words outside of its page, such as an opened file: `close` is called when the lock of the
 * thread on screen shuts, since it would still be there to read. Gives what ends that.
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

/** The lock has shut. */
export const closeWithLock = () => [...listeners].forEach((close) => close());

const followers = new Set<(threadId: string) => void>();

/**
 * For what holds words of threads in memory: `forget` is called whenever a lock shuts, whatever is on screen. Gives what ends
 * that.
 */
export function forgetsWithLock(forget: (threadId: string) => void): () => void {
  followers.add(forget);
  return () => void followers.delete(forget);
}

export const forgetWithLock = (threadId: string) => followers.forEach((forget) => forget(threadId));
