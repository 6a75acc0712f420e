import { useEffect } from 'react';

import { fieldOf } from '@/app-state/begun-words';
import { savesAsTyped, useSavedText } from '@/app-state/save-as-typed';
import { refuseTooLong } from '@/app-state/self-saving';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { mutation, query, replacing } from '@/foundation/backend/reference';
import { record, text } from '@/foundation/readers';
import { useNativeState } from '@/kit/native-state';

const MAX_PREFERENCES_LENGTH = 2000;

const preferencesApi = {
  get: query('preferences:getPreferences'),
  set: replacing(mutation<{ text: string }>('preferences:setPreferences')),
};

const preferencesIn = (answer: unknown) => text(record(answer)?.text) ?? '';

const PLACE = { at: fieldOf('preferences') };

savesAsTyped('preferences', {
  failed: "Couldn't save your preferences",
  saved: (client, place) => ({
    place,
    look: async () => preferencesIn(await client.query(preferencesApi.get, {})),
    async save(typed) {
      const words = typed.trim();
      refuseTooLong(words, MAX_PREFERENCES_LENGTH);
      await client.mutation(preferencesApi.set, { text: words });
    },
  }),
});

/** What the assistant should know of the person. Nothing while it loads. */
function usePreferences(): string | undefined {
  const answer = useLiveQuery(preferencesApi.get, {});
  if (answer === undefined || answer instanceof Error) return undefined;
  return preferencesIn(answer);
}

/** The field for them. `type` hears what the person has typed, which is saved by itself. */
export function usePreferencesField() {
  const stored = usePreferences();
  const { text: shown, type, status } = useSavedText(PLACE, stored ?? '');
  const field = useNativeState(shown, true);
  useEffect(() => field.set(shown), [field, shown]);
  // They are stored without blanks before them. Typed over that, such a text would count as another one.
  const typeTrimmed = (typed: string) => {
    const text = typed.trimStart();
    field.set(text);
    type(text);
  };
  // A phone would cut off what is longer, and save that.
  const maxLength = Math.max(MAX_PREFERENCES_LENGTH, shown.length);
  return { field, maxLength, type: typeTrimmed, error: status.error, isLoading: stored === undefined };
}
