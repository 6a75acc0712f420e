import { useConvexAuth } from 'convex/react';
import { useMemo, useState } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { createKeeper } from '@/foundation/keep-equal';

import { installedApi } from './installed-api';
import { installedItems, listProblem, type InstalledItem } from './installed-items';

type InstalledState =
  | { status: 'loading' }
  | { status: 'signed-out' }
  | { status: 'ready'; items: readonly InstalledItem[]; problem: string | null };

/** All that is installed: apps, skills, own skills and own servers. What has not changed stays the same object. */
export function useInstalled(): InstalledState {
  const { isAuthenticated, isLoading } = useConvexAuth();
  const apps = useLiveQuery(installedApi.listApps, {});
  const skills = useLiveQuery(installedApi.listSkills, {});
  const ownSkills = useLiveQuery(installedApi.listOwnSkills, {});
  const servers = useLiveQuery(installedApi.listServers, {});
  const [keep] = useState(() => createKeeper<readonly InstalledItem[]>([]));
  return useMemo(() => {
    if (!isAuthenticated) return { status: isLoading ? 'loading' : 'signed-out' };
    const lists = { apps, skills, ownSkills, servers };
    if (Object.values(lists).includes(undefined)) return { status: 'loading' };
    return { status: 'ready', items: keep(installedItems(lists)), problem: listProblem(lists) };
  }, [isAuthenticated, isLoading, apps, skills, ownSkills, servers, keep]);
}
