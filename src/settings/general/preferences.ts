import { useConvex } from 'convex/react';
import { useEffect, useRef, useState } from 'react';

import { describeConvexError } from '@/foundation/backend/errors';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { tellWhenLate } from '@/foundation/backend/tell-when-late';
import { useIsThere } from '@/foundation/is-there';
import { tellFailure } from '@/foundation/tell-failure';
import { useSteadyCallback } from '@/platform/steady-callback';
import { showAlert } from '@/platform/alert';

import { useStoredText } from '../stored-text';
import { cleaned, keepTyped, noteStored, preferencesApi, preferencesIn, sendPreferences } from './left-preferences';

/** What the assistant should know of the person. Nothing while it loads. */
export function usePreferences(): string | undefined {
  const answer = useLiveQuery(preferencesApi.get, {});
  if (answer === undefined || answer instanceof Error) return undefined;
  return preferencesIn(answer);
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
    const words = cleaned(typed);
    // What is on its way will replace what is stored.
    if (sending.current) {
      if (words === sending.current.words) return;
    } else if (words === stored) {
      noteStored(words);
      return field.saved(typed);
    }
    const sent = { words };
    sending.current = sent;
    const tellLate = (message: string) =>
      isShown.current ? setError(message) : showAlert("Your preferences aren't saved yet", message);
    try {
      await tellWhenLate(client, sendPreferences(client, words), tellLate);
      field.saved(typed);
      noteStored(words);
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
  const typed = useSteadyCallback((next: string) => {
    field.typed(next);
    keepTyped(next, stored ?? '');
  });
  return { field: { ...field, typed }, error, save, isLoading: stored === undefined };
}
