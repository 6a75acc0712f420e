import { useAuth } from '@clerk/expo';
import { useMemo, useState } from 'react';

import { tokens } from './token-share';

/** The session as the backend provider wants it, with its tokens from the app's token share. */
export function useSharedTokenAuth() {
  const auth = useAuth();
  const { getToken, sessionId, isLoaded } = auth;
  // A new getter makes the provider sign in to the backend anew: it may change only with the session.
  const shared = useMemo(() => tokens.share(getToken, sessionId ?? null), [getToken, sessionId]);

  // After a sign-in the provider would say "signed out" until the backend has confirmed the session. It says "loading"
  // when it sees the session load.
  const [known, setKnown] = useState(sessionId);
  const isNew = sessionId !== known;
  if (isNew) setKnown(sessionId);
  return { ...auth, isLoaded: isLoaded && !isNew, getToken: shared };
}
