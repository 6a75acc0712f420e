import { useConvex } from 'convex/react';
import { useEffect } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { mutation, query } from '@/foundation/backend/reference';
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

/** What the account was last heard to hold. A choice that it could not be told stays until it changes. */
let heard: ModelMode | undefined;
/** The choices of this phone that are on their way to the account. */
const saves = new Set<object>();
forgetOnSignOut('model mode', () => {
  heard = undefined;
  saves.clear();
});

/** The mode, as chosen on this phone or on another one. */
export function useModelMode(): ModelMode {
  const answer = useLiveQuery(modelModeApi.get, {});
  const ofAccount = isModelMode(answer) ? answer : undefined;
  useEffect(() => {
    // Whenever the answer loads again there is none for a moment.
    if (!ofAccount || ofAccount === heard) return;
    heard = ofAccount;
    if (saves.size === 0) modelMode.set(ofAccount);
  }, [ofAccount]);
  return useStore(modelMode);
}

export function useChooseMode() {
  const client = useConvex();
  return async (mode: ModelMode) => {
    modelMode.set(mode);
    const save = { mode };
    saves.add(save);
    const hasFailed = await client.mutation(modelModeApi.set, save).then(
      () => false,
      () => true,
    );
    // Someone else may have signed in meanwhile.
    if (!saves.delete(save) || !hasFailed) return;
    tellFailure(
      "Couldn't save that to your account",
      "It's set on this phone for now. Your other devices will keep the old setting.",
    );
  };
}
