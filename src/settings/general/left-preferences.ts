import type { OptimisticLocalStore } from 'convex/browser';
import type { ConvexReactClient } from 'convex/react';

import { signedInUserId } from '@/auth/signed-in-user';
import { freshAnswer } from '@/foundation/backend/fresh-answer';
import { mutation, query } from '@/foundation/backend/reference';
import { beginningOf } from '@/foundation/beginning-of';
import { keepValue, keptValue } from '@/foundation/kept-values';
import { record, text } from '@/foundation/readers';
import { showAlert } from '@/platform/alert';

export const MAX_PREFERENCES_LENGTH = 2000;

export const preferencesApi = {
  get: query('preferences:getPreferences'),
  set: mutation<{ text: string }>('preferences:setPreferences'),
};

export const preferencesIn = (answer: unknown) => text(record(answer)?.text) ?? '';

/** As they are stored. */
export const cleaned = (typed: string) => beginningOf(typed.trim(), MAX_PREFERENCES_LENGTH);

export const sendPreferences = (client: Pick<ConvexReactClient, 'mutation'>, words: string) =>
  client.mutation(
    preferencesApi.set,
    { text: words },
    // Who comes back to the page while there is no connection finds their own words, and not the older ones.
    { optimisticUpdate: (store: OptimisticLocalStore) => store.setQuery(preferencesApi.get, {}, { text: words }) },
  );

/** What was typed stays on the phone until it is stored: the client that carries it forgets it when the app closes. */
const KEY = 'unsaved-preferences';

interface Typed {
  typed: string;
  /** What was stored as far as known here, and what has been sent since. Anything else comes from another device. */
  over: readonly unknown[];
}

function keptTyped(): Typed | null {
  const { typed, over } = record(keptValue(KEY, signedInUserId() ?? '')) ?? {};
  return typeof typed === 'string' && Array.isArray(over) ? { typed, over } : null;
}

const keep = (value: Typed | null) => keepValue(KEY, signedInUserId() ?? '', value);

export const keepTyped = (typed: string, stored: string) =>
  keep({ typed, over: [...new Set([...(keptTyped()?.over ?? []), stored])] });

/** These words are stored. What was typed meanwhile is not. */
export function noteStored(words: string): void {
  const kept = keptTyped();
  if (kept && cleaned(kept.typed) === words) keep(null);
}

/** Saves what the app was closed over. */
export async function saveLeftPreferences(client: ConvexReactClient): Promise<void> {
  const left = keptTyped();
  if (!left) return;
  const words = cleaned(left.typed);
  try {
    const stored = preferencesIn(await freshAnswer(client, preferencesApi.get, {}));
    // The person may be writing on by now.
    if (keptTyped()?.typed !== left.typed) return;
    if (words !== stored && (left.over.includes(stored) || (await keepsMine()))) await sendPreferences(client, words);
    noteStored(words);
  } catch (error) {
    console.warn("Couldn't save the preferences that were typed before.", error);
  }
}

const keepsMine = () =>
  new Promise<boolean>((resolve) =>
    showAlert('Keep what you wrote?', 'Your preferences couldn’t be saved, and another device has changed them since.', [
      { text: 'Use the other text', style: 'destructive', onPress: () => resolve(false) },
      { text: 'Keep mine', onPress: () => resolve(true) },
    ]),
  );
