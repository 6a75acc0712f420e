import { useConvex } from 'convex/react';
import { useEffect, useRef, useState } from 'react';

import { describeConvexError } from '@/foundation/backend/errors';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { useIsThere } from '@/foundation/is-there';
import { tellFailure } from '@/foundation/tell-failure';
import { appState } from '@/platform/app-state';
import { useSteadyCallback } from '@/platform/steady-callback';

import { useStoredText } from '../stored-text';
import { cleaned, getPreferences, preferencesIn, wishPreferences } from './preferences-wish';

/** What the assistant should know of the person. Nothing while it loads. */
export function usePreferences(): string | undefined {
  const answer = useLiveQuery(getPreferences, {});
  if (answer === undefined || answer instanceof Error) return undefined;
  return preferencesIn(answer);
}

/** The field for them. `save` stores what was typed; leaving the page or the app does so too. */
export function usePreferencesField() {
  const stored = usePreferences();
  const client = useConvex();
  const field = useStoredText(stored);
  const [error, setError] = useState<string | null>(null);
  const isShown = useIsThere();
  const saving = useRef(0);

  const save = useSteadyCallback(async () => {
    const typed = field.edit();
    if (stored === undefined || typed === undefined) return;
    const words = cleaned(typed);
    // What is on its way counts as stored already.
    if (words === stored) return saving.current > 0 ? undefined : field.saved(typed);
    saving.current += 1;
    try {
      await wishPreferences(client, { text: words });
      field.saved(typed);
      setError(null);
    } catch (failure) {
      const message = describeConvexError(failure);
      setError(message);
      // The page that would say so is gone.
      if (!isShown.current) tellFailure("Couldn't save that", message);
    }
    saving.current -= 1;
  });
  useEffect(() => {
    const stop = appState.subscribe((state) => state !== 'active' && void save());
    return () => {
      stop();
      void save();
    };
  }, [save]);
  return { field, error, save, isLoading: stored === undefined };
}
