import { useAuth } from '@clerk/expo';
import { useMemo, useState } from 'react';

import { number, record } from '@/foundation/readers';

import { type GetToken, tokens } from './token-share';

/** The kit has tried several times by itself before it fails. */
const RETRY_MS = 3000;

/** The session as the backend provider wants it, with its tokens from the app's token share. */
export function useSharedTokenAuth() {
  const auth = useAuth();
  const { getToken, sessionId, isLoaded } = auth;
  // A new getter makes the provider sign in to the backend anew: it may change only with the session.
  const shared = useMemo(() => outlastingOutages(tokens.share(getToken, sessionId ?? null)), [getToken, sessionId]);

  // After a sign-in the provider would say "signed out" until the backend has confirmed the session. It says "loading"
  // when it sees the session load.
  const [known, setKnown] = useState(sessionId);
  const isNew = sessionId !== known;
  if (isNew) setKnown(sessionId);
  return { ...auth, isLoaded: isLoaded && !isNew, getToken: shared };
}

/**
 * The backend client takes a failed token request for a sign-out and never asks again: some minutes without a network
 * would leave the app signed out until its next start. So only a refusal of the sign-in service counts as a failure.
 */
function outlastingOutages(get: GetToken): GetToken {
  return async (request) => {
    for (;;) {
      try {
        return await get(request);
      } catch (error) {
        if (isRefusal(error)) throw error;
        await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
      }
    }
  };
}

function isRefusal(error: unknown): boolean {
  const status = number(record(error)?.status) ?? 0;
  return status >= 400 && status < 500 && status !== 429;
}
