import { mutation, query } from '@/foundation/backend/reference';
import { createWish } from '@/foundation/backend/wishes';
import { beginningOf } from '@/foundation/beginning-of';
import { record, text } from '@/foundation/readers';
import { showAlert } from '@/platform/alert';

export const MAX_PREFERENCES_LENGTH = 2000;

const preferencesApi = {
  get: query('preferences:getPreferences'),
  set: mutation<{ text: string }>('preferences:setPreferences'),
};
export const getPreferences = preferencesApi.get;

export const preferencesIn = (answer: unknown) => text(record(answer)?.text) ?? '';

/** As they are stored. */
export const cleaned = (typed: string) => beginningOf(typed.trim(), MAX_PREFERENCES_LENGTH);

export const wishPreferences = createWish<{ text: string }, unknown>({
  name: 'preferences',
  failed: "Couldn't save your preferences",
  send: (client, args) => client.mutation(preferencesApi.set, args),
  query: preferencesApi.get,
  read: preferencesIn,
  show: (_, args) => args,
  keeps: () =>
    new Promise((resolve) =>
      showAlert('Keep what you wrote?', 'Your preferences couldn’t be saved, and another device has changed them since.', [
        { text: 'Use the other text', style: 'destructive', onPress: () => resolve(false) },
        { text: 'Keep mine', onPress: () => resolve(true) },
      ]),
    ),
});
