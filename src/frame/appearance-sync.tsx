import { useConvexAuth, useQueries } from 'convex/react';
import { useEffect, useMemo } from 'react';

import { adoptAccountImages, readAccountImages } from '@/foundation/look/account-look';
import { appearanceApi } from '@/foundation/look/appearance-api';

const LOOK = { look: { query: appearanceApi.get, args: {} } };
const NOTHING = {};

export interface AccountLookAnswer {
  /** Absent while loading, signed out or failed; null when the account has none. */
  look?: unknown;
  error: Error | null;
}

/** The account's side of the look, live. The same answer is returned until it changes. */
export function useAccountLook(): AccountLookAnswer {
  const { isAuthenticated } = useConvexAuth();
  const answer: unknown = useQueries(isAuthenticated ? LOOK : NOTHING).look;
  return useMemo(() => (answer instanceof Error ? { error: answer } : { look: answer, error: null }), [answer]);
}

/** Keeps the phone's wallpaper in step with the account's photos. A failing query changes nothing. */
export function AppearanceSync() {
  const answer = useAccountLook();
  useEffect(() => {
    if (answer.look !== undefined) adoptAccountImages(readAccountImages(answer.look));
  }, [answer]);
  return null;
}
