import { useAuth } from '@clerk/expo';
import type { ConvexReactClient } from 'convex/react';
import { useEffect, useMemo } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { mutation, query } from '@/foundation/backend/reference';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';
import { tellFailure } from '@/foundation/tell-failure';

import { isCatalogKey } from './catalog';
import { V2_TIER_KEYS } from './model-choice';
import { isSubscriptionKey } from './subscriptions';

const favoritesApi = {
  get: query('modelFavorites:get'),
  save: mutation<{ keys: string[] }>('modelFavorites:save'),
};

interface Pins {
  owner: string | null;
  /** In the order in which they were pinned. Absent until the account has told them. */
  keys?: readonly string[];
}

const pins = createStore<Pins>({ owner: null });
/** What the account was last heard to hold. */
let heard: unknown;
/** The lists on their way to the account. Until they are there, answers may be older than what the person has just tapped. */
const saves = new Set<readonly string[]>();

forgetOnSignOut('pinned models', () => {
  pins.set({ owner: null });
  heard = undefined;
  saves.clear();
});

const TIERS: readonly string[] = V2_TIER_KEYS;
const isKey = (key: unknown): key is string =>
  typeof key === 'string' && (TIERS.includes(key) || isCatalogKey(key) || isSubscriptionKey(key));

function keysOf(answer: unknown): readonly string[] {
  if (answer === null) return TIERS;
  return Array.isArray(answer) ? answer.filter(isKey) : [];
}

function followAccount() {
  if (saves.size > 0 || heard === undefined) return;
  const wanted = keysOf(heard);
  const { owner, keys } = pins.get();
  const isSame = keys?.length === wanted.length && wanted.every((key) => keys.includes(key));
  if (!isSame) pins.set({ owner, keys: wanted });
}

function hear(userId: string, answer: unknown) {
  if (pins.get().owner !== userId) pins.set({ owner: userId });
  heard = answer;
  followAccount();
}

const NOTHING: readonly string[] = [];

/** The models that the person has pinned, on whichever of their phones. */
export function useModelFavorites(enabled = true): { pinned: ReadonlySet<string>; loaded: boolean } {
  const { userId } = useAuth();
  const answer = useLiveQuery(favoritesApi.get, enabled ? {} : null);
  useEffect(() => {
    if (userId && answer !== undefined && !(answer instanceof Error)) hear(userId, answer);
  }, [userId, answer]);

  const { owner, keys } = useStore(pins);
  const shown = userId && owner === userId ? keys : undefined;
  return useMemo(() => ({ pinned: new Set(shown ?? NOTHING), loaded: shown !== undefined }), [shown]);
}

/** Pins a model, or takes its pin away. */
export async function toggleFavorite(client: Pick<ConvexReactClient, 'mutation'>, key: string): Promise<void> {
  const { owner, keys } = pins.get();
  if (!keys) return;
  const next = keys.includes(key) ? keys.filter((pinned) => pinned !== key) : [...keys, key];
  pins.set({ owner, keys: next });
  saves.add(next);
  const failure = await client.mutation(favoritesApi.save, { keys: next }).then(
    () => undefined,
    (error: unknown) => ({ error }),
  );
  // Someone else may have signed in meanwhile.
  if (!saves.delete(next) || !failure) return;
  followAccount();
  tellFailure("Couldn't save that to your account", failure.error);
}
