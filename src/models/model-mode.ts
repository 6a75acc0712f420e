import { useConvex } from 'convex/react';
import { useEffect } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { mutation, query } from '@/foundation/backend/reference';
import { createWish, wishes } from '@/foundation/backend/wishes';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createPref, personal } from '@/foundation/prefs';
import { useStore } from '@/foundation/store';
import { tellFailure } from '@/foundation/tell-failure';

/** Who chooses the model that answers: the service for each message, or the person. */
export type ModelMode = 'auto' | 'custom';

export const modelModeApi = {
  get: query('modelMode:get'),
  set: mutation<{ mode: ModelMode }>('modelMode:set'),
};

const isModelMode = (value: unknown): value is ModelMode => value === 'auto' || value === 'custom';

export const modelMode = personal(createPref<ModelMode>('model-mode', 'auto', isModelMode));

const NAME = 'model mode';
const NOT_SAVED = "Couldn't save that to your account";

/** The pref shows it. */
const wishMode = createWish<{ mode: ModelMode }>({
  name: NAME,
  failed: NOT_SAVED,
  send: (client, args) => client.mutation(modelModeApi.set, args),
  query: null,
});

/** What the account was last heard to hold. A choice that it could not be told stays until it changes. */
let heard: ModelMode | undefined;
forgetOnSignOut('model mode', () => void (heard = undefined));

/** The mode, as chosen on this phone or on another one. */
export function useModelMode(): ModelMode {
  const answer = useLiveQuery(modelModeApi.get, {});
  const ofAccount = isModelMode(answer) ? answer : undefined;
  useEffect(() => {
    // Whenever the answer loads again there is none for a moment.
    if (!ofAccount || ofAccount === heard) return;
    heard = ofAccount;
    if (!wishes.get().some(({ name }) => name === NAME)) modelMode.set(ofAccount);
  }, [ofAccount]);
  return useStore(modelMode);
}

export function useChooseMode() {
  const client = useConvex();
  return async (mode: ModelMode) => {
    modelMode.set(mode);
    await wishMode(client, { mode }).catch(() =>
      tellFailure(NOT_SAVED, "It's set on this phone for now. Your other devices will keep the old setting."),
    );
  };
}
