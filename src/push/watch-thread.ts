import { useConvex, useConvexAuth, type ConvexReactClient } from 'convex/react';
import { useEffect } from 'react';

import { appState } from '@/platform/app-state';
import { randomId } from '@/platform/random-id';

import { pushApi } from './push-api';

/** The backend takes a client for gone that has been silent for longer. */
const BEAT_MS = 30_000;

/** Tells this phone from the person's other devices. */
const client = randomId();

let onScreen: string | null = null;

/** The thread that the person is looking at. */
export const threadOnScreen = () => onScreen;

/** Tells the backend which thread is on screen, so that it sends no notifications about it. */
export function useWatchThread(threadId: string | null, isShown: boolean): void {
  const backend = useConvex();
  const { isAuthenticated } = useConvexAuth();
  const watched = isShown && isAuthenticated ? threadId : null;
  useEffect(() => (watched ? watchThread(backend, watched) : undefined), [backend, watched]);
}

/** As long as the app is in front, until the returned function is called. */
function watchThread(backend: Pick<ConvexReactClient, 'mutation'>, threadId: string): () => void {
  let beat: ReturnType<typeof setInterval> | undefined;
  let hasFailed = false;
  let isAnswered = true;

  // Without a connection the client holds every call, and sends them all before what the person does next.
  const tell = () => {
    if (hasFailed || !isAnswered) return;
    isAnswered = false;
    backend.mutation(pushApi.watch, { threadId, client }).then(
      () => void (isAnswered = true),
      () => void (hasFailed = true),
    );
  };

  function start() {
    onScreen = threadId;
    if (beat) return;
    isAnswered = true;
    tell();
    beat = setInterval(tell, BEAT_MS);
  }

  function stop() {
    if (onScreen === threadId) onScreen = null;
    if (!beat) return;
    clearInterval(beat);
    beat = undefined;
    if (!hasFailed) backend.mutation(pushApi.leave, { client }).catch(() => undefined);
  }

  if (appState.get() === 'active') start();
  const stopListening = appState.subscribe((state) => (state === 'active' ? start() : stop()));
  return () => {
    stopListening();
    stop();
  };
}
