import { useAuth } from '@clerk/expo';
import { useConvex, useConvexAuth } from 'convex/react';
import { useLayoutEffect } from 'react';

import { usePaidPlan } from '@/billing/use-billing';
import { useDeploymentFeatures } from '@/foundation/backend/deployment-features';
import { useStorePart } from '@/foundation/store';
import { appState } from '@/platform/app-state';

import { lookAgain, memoryStore, openMemory } from './memory-store';

/** The backend doesn't tell of changes that are made elsewhere, so it is asked. */
const LOOK_EVERY_MS = 10_000;

type MemoryAccess = 'ready' | 'loading' | 'unpaid' | 'unavailable' | 'unreachable';

/** Whether the person's memories can be shown. While they can, they are kept up to date. */
export function useMemoryAccess(): MemoryAccess {
  const client = useConvex();
  const { isLoading, isAuthenticated } = useConvexAuth();
  const { userId } = useAuth();
  const { memory: isOffered } = useDeploymentFeatures();
  const paid = usePaidPlan();
  const isOwn = useStorePart(memoryStore, ({ owner }) => owner === userId);
  const refusal = useStorePart(memoryStore, (state) => state.refusal);
  const hasAnswered = useStorePart(memoryStore, ({ memories }) => memories.rows !== undefined);

  const isOpen = isAuthenticated && isOffered && paid !== false;
  useLayoutEffect(() => {
    if (!isOpen || !userId) return;
    const open = () => openMemory(client, userId);
    open();
    // They may have changed elsewhere while nobody looked, or while there was no connection.
    const stopFollowing = appState.subscribe((state) => {
      if (state === 'active') open();
    });
    let wasConnected = client.connectionState().isWebSocketConnected;
    const stopWatching = client.subscribeToConnectionState(({ isWebSocketConnected }) => {
      if (isWebSocketConnected && !wasConnected) open();
      wasConnected = isWebSocketConnected;
    });
    const timer = setInterval(() => {
      if (appState.get() === 'active') void lookAgain(client);
    }, LOOK_EVERY_MS);
    return () => {
      clearInterval(timer);
      stopFollowing();
      stopWatching();
    };
  }, [isOpen, client, userId]);

  if (!isOffered || (isOwn && refusal === 'unavailable')) return 'unavailable';
  if (paid === false || (isOwn && refusal === 'unpaid')) return 'unpaid';
  if (!userId) return 'loading';
  if (!isLoading && !isAuthenticated) return 'unreachable';
  return isOwn && (paid === true || hasAnswered) ? 'ready' : 'loading';
}
