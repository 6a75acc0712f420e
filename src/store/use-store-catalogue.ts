import { useConvexAuth } from 'convex/react';
import { useMemo } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';

import { catalogueOf, LOADING, SIGNED_OUT, type StoreState } from './catalogue';
import { storeApi } from './store-api';

/** What the store offers and what of it is installed, kept current by the backend. */
export function useStoreCatalogue(): StoreState {
  const { isAuthenticated, isLoading } = useConvexAuth();
  const apps = useLiveQuery(storeApi.listApps, {});
  const skills = useLiveQuery(storeApi.listSkills, {});
  const picks = useLiveQuery(storeApi.latestPicks, {});
  return useMemo(() => {
    if (!isAuthenticated) return isLoading ? LOADING : SIGNED_OUT;
    return catalogueOf({ apps, skills, picks });
  }, [isAuthenticated, isLoading, apps, skills, picks]);
}
