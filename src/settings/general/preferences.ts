import type { OptimisticLocalStore } from 'convex/browser';
import { useConvex } from 'convex/react';
import { useEffect, useRef, useState } from 'react';

import { describeConvexError } from '@/foundation/backend/errors';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { mutation, query } from '@/foundation/backend/reference';
import { tellWhenLate } from '@/foundation/backend/tell-when-late';
import { beginningOf } from '@/foundation/beginning-of';
import { useIsThere } from '@/foundation/is-there';
import { record, text } from '@/foundation/readers';
import { tellFailure } from '@/foundation/tell-failure';
import { useSteadyCallback } from '@/platform/steady-callback';
import { showAlert } from '@/platform/alert';

import { useStoredText } from '../stored-text';

export const MAX_PREFERENCES_LENGTH = 2000;

const preferencesApi = {
  get: query('preferences:getPreferences'),
  set: mutation<{ text: string }>('preferences:setPreferences'),
};

/** What the assistant should know of the person. Nothing while it loads. */
export function usePreferences(): string | undefined {
  const answer = useLiveQuery(preferencesApi.get, {});
  if (answer === undefined || answer instanceof Error) return undefined;
  return text(record(answer)?.text) ?? '';
}

/** The field for them. `save` stores what was typed; leaving the page does so too. */
export function usePreferencesField() {
  const stored = usePreferences();
  const client = useConvex();
  const field = useStoredText(stored);
  const [error, setError] = useState<string | null>(null);
  const isShown = useIsThere();
  const sending = useRef<{ words: string } | null>(null);

  const save = useSteadyCallback(async () => {
    const typed = field.edit();
    if (stored === undefined || typed === undefined) return;
    const words = beginningOf(typed.trim(), MAX_PREFERENCES_LENGTH);
    // What is on its way will replace what is stored.
    if (sending.current) {
      if (words === sending.current.words) return;
    } else if (words === stored) return field.saved(typed);
    const sent = { words };
    sending.current = sent;
    // Who comes back to the page while there is no connection finds their own words, and not the older ones.
    const optimisticUpdate = (store: OptimisticLocalStore) => store.setQuery(preferencesApi.get, {}, { text: words });
    const tellLate = (message: string) =>
      isShown.current ? setError(message) : showAlert("Your preferences aren't saved yet", message);
    try {
      await tellWhenLate(client, client.mutation(preferencesApi.set, { text: words }, { optimisticUpdate }), tellLate);
      field.saved(typed);
      setError(null);
    } catch (failure) {
      const message = describeConvexError(failure);
      setError(message);
      // The page that would say so is gone.
      if (!isShown.current) tellFailure("Couldn't save that", message);
    }
    if (sending.current === sent) sending.current = null;
  });
  useEffect(() => () => void save(), [save]);
  return { field, error, save, isLoading: stored === undefined };
}
