import type { ConvexReactClient } from 'convex/react';

import type { CallSessions } from '@/app-state/voice-call';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { record, text } from '@/foundation/readers';

import { voiceApi } from './voice-api';
import { watchCallPictures, watchCallSessions } from './watch-call';

/** So long the backend may take for its closing words after the service has closed the call. */
const LAST_WORDS_MS = 4000;

interface Listener {
  onSessions: (sessions: CallSessions | null) => void;
  /** The backend has ended the session; `words` are for the person. */
  onEnded: (words: string | null) => void;
}

/** The backend's side of one call. */
export type CallSession = ReturnType<typeof createCallSession>;

export function createCallSession(client: ConvexReactClient, sessionId: string, { onSessions, onEnded }: Listener) {
  let isWorking = false;
  let isEndTold = false;
  let lastWords: string | null = null;
  let grace: ReturnType<typeof setTimeout> | undefined;
  let subscriptions: (() => void)[] = [];

  function read() {
    const answer = record(heldAnswer(client, voiceApi.get, { sessionId }));
    if (!answer || subscriptions.length === 0) return;
    isWorking = answer.working === true;
    if (answer.status !== 'ended') return;
    lastWords = text(answer.endMessage) ?? null;
    stop();
    onEnded(lastWords);
  }

  function stop() {
    clearTimeout(grace);
    for (const unsubscribe of subscriptions) unsubscribe();
    subscriptions = [];
  }

  return {
    isWorking: () => isWorking,
    lastWords: () => lastWords,
    watch() {
      subscriptions = [
        client.watchQuery(voiceApi.get, { sessionId }).onUpdate(read),
        watchCallPictures(client, sessionId),
        watchCallSessions(client, sessionId, onSessions),
      ];
      read();
    },
    stop,
    /** Stops after a while unless the backend ends the session first. */
    stopSoon(onSilence: () => void) {
      grace = setTimeout(() => {
        stop();
        onSilence();
      }, LAST_WORDS_MS);
    },
    tellConnected() {
      client
        .mutation(voiceApi.connected, { sessionId })
        .catch((error: unknown) => console.warn('Couldn’t tell the backend the call is up.', error));
    },
    /** However often a call ends, the backend hears of it once. */
    tellEnd() {
      if (isEndTold) return;
      isEndTold = true;
      client
        .mutation(voiceApi.end, { sessionId })
        .catch((error: unknown) => console.warn('Couldn’t tell the backend the call ended.', error));
    },
  };
}
