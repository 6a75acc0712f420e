import { useConvexAuth } from 'convex/react';
import { useMemo, useState } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { jsonEqual } from '@/foundation/json-equal';

import { installedApi } from './installed-api';
import { installedItems, listProblem, type InstalledItem } from './installed-items';

export type InstalledState =
  | { status: 'loading' }
  | { status: 'signed-out' }
  | { status: 'ready'; items: readonly InstalledItem[]; problem: string | null };

/** An item stays the same as long as nothing in it changes, so that its row isn't drawn anew. */
function createItemKeeper() {
  let kept = new Map<string, InstalledItem>();
  return (items: readonly InstalledItem[]) => {
    const next = items.map((item) => {
      const before = kept.get(item.key);
      return before && jsonEqual(before, item) ? before : item;
    });
    kept = new Map(next.map((item) => [item.key, item]));
    return next;
  };
}

/** All that is installed: apps, skills, own skills and own servers. */
export function useInstalled(): InstalledState {
  const { isAuthenticated, isLoading } = useConvexAuth();
  const apps = useLiveQuery(installedApi.listApps, {});
  const skills = useLiveQuery(installedApi.listSkills, {});
  const ownSkills = useLiveQuery(installedApi.listOwnSkills, {});
  const servers = useLiveQuery(installedApi.listServers, {});
  const [keep] = useState(createItemKeeper);
  return useMemo(() => {
    if (!isAuthenticated) return { status: isLoading ? 'loading' : 'signed-out' };
    const lists = { apps, skills, ownSkills, servers };
    if (Object.values(lists).includes(undefined)) return { status: 'loading' };
    return { status: 'ready', items: keep(installedItems(lists)), problem: listProblem(lists) };
  }, [isAuthenticated, isLoading, apps, skills, ownSkills, servers, keep]);
}
