import { useConvex, type ConvexReactClient } from 'convex/react';
import type { OptimisticLocalStore } from 'convex/browser';
import type { FunctionReference } from 'convex/server';
import { useMemo } from 'react';

import { onePress } from '@/app-state/one-press';
import { record } from '@/foundation/readers';

import { installedApi } from './installed-api';
import type { InstalledItem } from './installed-items';

export type ItemRef = Pick<InstalledItem, 'kind' | 'id'>;

interface Place {
  list: FunctionReference<'query'>;
  idField: string;
}

const SERVERS: Place[] = [
  { list: installedApi.listServers, idField: 'id' },
  { list: installedApi.listApps, idField: 'serverId' },
];
const SKILLS: Place[] = [{ list: installedApi.listSkills, idField: 'installId' }];
const OWN_SKILLS: Place[] = [{ list: installedApi.listOwnSkills, idField: 'id' }];

/** Changes a row, or takes it away, in every list that the client holds, until the backend answers. */
const patch =
  (places: readonly Place[], id: string, change?: { enabled: boolean }) =>
  (store: OptimisticLocalStore): void => {
    for (const { list, idField } of places) {
      const rows: unknown = store.getQuery(list, {});
      if (!Array.isArray(rows)) continue;
      const isIt = (row: unknown) => record(row)?.[idField] === id;
      const next = change ? rows.map((row) => (isIt(row) ? { ...row, ...change } : row)) : rows.filter((row) => !isIt(row));
      store.setQuery(list, {}, next);
    }
  };

function setEnabled(client: ConvexReactClient, { kind, id }: ItemRef, enabled: boolean): Promise<unknown> {
  const options = (places: readonly Place[]) => ({ optimisticUpdate: patch(places, id, { enabled }) });
  if (kind === 'skill') return client.mutation(installedApi.setSkillEnabled, { installId: id, enabled }, options(SKILLS));
  if (kind === 'custom-skill') return client.mutation(installedApi.setOwnSkillEnabled, { id, enabled }, options(OWN_SKILLS));
  return client.mutation(installedApi.setServerEnabled, { id, enabled }, options(SERVERS));
}

function remove(client: ConvexReactClient, { kind, id }: ItemRef): Promise<unknown> {
  const options = (places: readonly Place[]) => ({ optimisticUpdate: patch(places, id) });
  if (kind === 'skill') return client.mutation(installedApi.uninstallSkill, { installId: id }, options(SKILLS));
  if (kind === 'custom-skill') return client.mutation(installedApi.removeOwnSkill, { id }, options(OWN_SKILLS));
  return client.mutation(installedApi.removeServer, { id }, options(SERVERS));
}

export interface InstalledActions {
  setEnabled: (item: ItemRef, enabled: boolean) => Promise<unknown>;
  /** `gone` is called as soon as the lists let go of it. */
  remove: (item: ItemRef, gone?: () => void) => Promise<unknown>;
}

/** Switches and removes what is installed. It shows at once, and goes back when the backend refuses. */
export function useInstalledActions(): InstalledActions {
  const client = useConvex();
  return useMemo(
    () => ({
      setEnabled: (item, enabled) => setEnabled(client, item, enabled),
      remove: (item, gone) =>
        onePress(client, { name: `remove ${item.id}` }, () => {
          gone?.();
          return remove(client, item);
        }),
    }),
    [client],
  );
}
