import type { ConvexReactClient } from 'convex/react';
import { useEffect, useMemo } from 'react';

import { heldAnswer } from '@/foundation/backend/held-answer';
import { useLiveQuery, useWished } from '@/foundation/backend/live-query';
import { mutation, query } from '@/foundation/backend/reference';
import { createWish, withWishes } from '@/foundation/backend/wishes';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';
import { tellFailure } from '@/foundation/tell-failure';

import { isCatalogKey } from './catalog';
import { V2_TIER_KEYS } from './model-choice';
import { isSubscriptionKey } from './subscriptions';

const favoritesApi = {
  get: query('modelFavorites:get'),
  save: mutation<{ keys: readonly string[] }>('modelFavorites:save'),
};

const TIERS: readonly string[] = V2_TIER_KEYS;
const isKey = (key: unknown): key is string =>
  typeof key === 'string' && (TIERS.includes(key) || isCatalogKey(key) || isSubscriptionKey(key));

/** In the order in which they were pinned. Null stands for those who have never changed them. */
function keysOf(answer: unknown): readonly string[] {
  if (answer === null) return TIERS;
  return Array.isArray(answer) ? answer.filter(isKey) : [];
}

const NOT_SAVED = "Couldn't save that to your account";

/** One for each model, so that those that another device pins meanwhile stay. */
const wishPin = createWish<{ key: string; pinned: boolean }, unknown>({
  name: 'pinned model',
  failed: NOT_SAVED,
  async send(client) {
    const answer: unknown = await client.query(favoritesApi.get, {});
    await client.mutation(favoritesApi.save, { keys: keysOf(withWishes(favoritesApi.get, {}, answer)) });
  },
  about: ({ key }) => key,
  query: favoritesApi.get,
  read: (answer, { key }) => keysOf(answer).includes(key),
  show(answer, { key, pinned }) {
    const others = keysOf(answer).filter((other) => other !== key);
    return pinned ? [...others, key] : others;
  },
});

/** As they were last shown: whenever the answer loads again there is none for a moment. */
const lastShown = createStore<readonly string[] | undefined>(undefined);
forgetOnSignOut('pinned models', () => lastShown.set(undefined));

const NOTHING: readonly string[] = [];

/** The models that the person has pinned, on whichever of their phones. */
export function useModelFavorites(enabled = true): { pinned: ReadonlySet<string>; loaded: boolean } {
  const answer = useLiveQuery(favoritesApi.get, enabled ? {} : null);
  const isKnown = answer !== undefined && !(answer instanceof Error);
  const keys = useMemo(() => (isKnown ? keysOf(answer) : undefined), [answer, isKnown]);
  useEffect(() => {
    if (keys) lastShown.set(keys);
  }, [keys]);

  const last = useStore(lastShown);
  const shown = useWished(favoritesApi.get, keys ?? last);
  return useMemo(() => ({ pinned: new Set(shown ?? NOTHING), loaded: shown !== undefined }), [shown]);
}

/** Pins a model, or takes its pin away. */
export async function toggleFavorite(client: ConvexReactClient, key: string): Promise<void> {
  const held: unknown = heldAnswer(client, favoritesApi.get, {});
  const answer: unknown = withWishes(favoritesApi.get, {}, held === undefined ? lastShown.get() : held);
  if (answer === undefined) return;
  const pinned = !keysOf(answer).includes(key);
  await wishPin(client, { key, pinned }).catch((error: unknown) => tellFailure(NOT_SAVED, error));
}
