import { useAuth } from '@clerk/expo';
import { useConvex } from 'convex/react';
import { useEffect } from 'react';

import { libraryApi } from '@/attachments/library-api';
import { formatStorage, storageLimitOf, type PlanId } from '@/billing/plans/plan-ids';
import { useCurrentPlanId } from '@/billing/plans/native-plan-badge';
import { useDeploymentFeatures } from '@/foundation/backend/deployment-features';
import { isMissingFunction } from '@/foundation/backend/errors';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { clamp } from '@/foundation/clamp';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { record } from '@/foundation/readers';

/** How much the person's library holds. */
export interface LibraryUsage {
  bytes: number;
  /** False while older files are still being gathered. */
  indexed: boolean;
}

/** Whose older files this run of the app has had gathered. */
let gatheredFor: string | null = null;
forgetOnSignOut('gathered files', () => void (gatheredFor = null));

/** Null while it isn't known. The first time, older files are gathered into the library. */
export function useLibraryUsage(): LibraryUsage | null {
  const client = useConvex();
  const { userId = null } = useAuth();
  const answer = useLiveQuery(libraryApi.usage, {});
  const usage = answer instanceof Error ? null : (record(answer) as LibraryUsage | null);

  const isKnown = usage !== null;
  useEffect(() => {
    if (!isKnown || !userId || gatheredFor === userId) return;
    gatheredFor = userId;
    client.mutation(libraryApi.ensureIndexed, {}).catch((error: unknown) => {
      if (isMissingFunction(error)) return;
      if (gatheredFor === userId) gatheredFor = null;
      console.warn('Couldn’t start gathering the library’s older files.', error);
    });
  }, [client, isKnown, userId]);
  return usage;
}

/** `share` is how full the library is, from 0 to 1, or null when its limit isn't known. */
export function storageLineOf(bytes: number, planId: PlanId | null): { words: string; share: number | null } {
  const words = formatStorage(bytes);
  if (planId === null) return { words, share: null };
  const limit = storageLimitOf(planId);
  return { words: `${words} of ${formatStorage(limit)}`, share: clamp(bytes / limit) };
}

/** The plan that decides how much the library may hold; null while that can't be told. */
export function useStoragePlanId(): PlanId | null {
  const { billing } = useDeploymentFeatures();
  const planId = useCurrentPlanId();
  return billing ? planId : null;
}

export function useStorageLine(usage: LibraryUsage | null) {
  const planId = useStoragePlanId();
  return usage && storageLineOf(usage.bytes, planId);
}
