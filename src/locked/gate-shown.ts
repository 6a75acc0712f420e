/*
 * Shares which thread's gate is on screen: the gate notes itself while it is mounted, and others
 * read that once or follow it live.
 */
import { useEffect } from 'react';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';

/** The locked thread whose gate is on screen, in place of its messages. */
const gatedThread = createStore<string | null>(null);
forgetOnSignOut('gate of a locked thread', () => gatedThread.set(null));

export function useNoteGateShown(threadId: string): void {
  useEffect(() => {
    gatedThread.set(threadId);
    // Clears only its own thread, so that a gate noted meanwhile for another one stays.
    return () => gatedThread.set((current) => (current === threadId ? null : current));
  }, [threadId]);
}

/**
 * Null is ruled out first, as it would equal the store's value when no gate is shown.
 */
export const isGateShown = (threadId: string | null) => threadId !== null && gatedThread.get() === threadId;

export function useGateShown(threadId: string | null): boolean {
  const gated = useStore(gatedThread);
  return threadId !== null && gated === threadId;
}
