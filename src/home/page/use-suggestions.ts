import { useAuth } from '@clerk/expo';
import { useConvex } from 'convex/react';
import { useEffect, useMemo } from 'react';

import { api } from '@/foundation/backend/api';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { run } from '@/foundation/backend/run';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';

import {
  keepSuggestions,
  keptSuggestions,
  SHOWN_SUGGESTIONS,
  suggestionsOf,
  withoutPrompt,
  type SuggestionSet,
} from './suggestions';

/** With fewer than this many, a dismissed one would leave its place empty. */
const ENOUGH = SHOWN_SUGGESTIONS + 1;

/**
 * Prompts dismissed in this run of the app. The backend's answer does without them at once; before there is one, they
 * have to be left out of what the phone has kept.
 */
const dismissed = createStore<ReadonlySet<string>>(new Set());
forgetOnSignOut('dismissed suggestions', () => dismissed.set(new Set()));

/** What the home page suggests: the backend's suggestions or, until it has answered, the last ones known. */
export function useSuggestions({ replenishes }: { replenishes: boolean }) {
  const client = useConvex();
  const { userId } = useAuth();
  const answer = useLiveQuery(api.homeSuggestions.get, {});
  const live = useMemo(() => (answer && !(answer instanceof Error) ? suggestionsOf(answer as SuggestionSet) : null), [answer]);

  useEffect(() => {
    if (userId && live) keepSuggestions(userId, live);
  }, [userId, live]);

  const needsMore = replenishes && live !== null && live.length < ENOUGH;
  useEffect(() => {
    if (!needsMore) return;
    client
      .action(api.homeSuggestionRows.replenish, { shown: ENOUGH })
      .catch((error: unknown) => console.warn("Couldn't fetch new suggestions.", error));
  }, [client, needsMore]);

  const kept = useMemo(() => keptSuggestions(userId), [userId]);
  const gone = useStore(dismissed);
  const suggestions = useMemo(
    () => (live ?? kept?.filter(({ prompt }) => !gone.has(prompt)))?.slice(0, SHOWN_SUGGESTIONS) ?? null,
    [live, kept, gone],
  );

  function dismiss(prompt: string) {
    const dismissal = client.mutation(
      api.homeSuggestionRows.dismiss,
      { prompt },
      {
        optimisticUpdate(local) {
          const held = local.getQuery(api.homeSuggestions.get, {}) as SuggestionSet | undefined;
          if (held) local.setQuery(api.homeSuggestions.get, {}, withoutPrompt(held, prompt));
        },
      },
    );
    dismissed.set((prompts) => new Set(prompts).add(prompt));
    dismissal.catch(() => dismissed.set((prompts) => new Set([...prompts].filter((other) => other !== prompt))));
    run("Couldn't dismiss that suggestion", dismissal);
  }

  return { suggestions, dismiss };
}
