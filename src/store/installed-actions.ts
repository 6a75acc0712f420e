import { useConvex, type ConvexReactClient } from 'convex/react';
import type { OptimisticLocalStore } from 'convex/browser';
import type { FunctionReference } from 'convex/server';
import { useMemo } from 'react';

import { removeWithWords } from '@/app-state/begun-words';
import { onePress } from '@/app-state/one-press';
import { createWish } from '@/foundation/backend/wishes';
import { record } from '@/foundation/readers';

import { installedApi } from './installed-api';
import type { InstalledItem } from './installed-items';

export type ItemRef = Pick<InstalledItem, 'kind' | 'id'>;

interface Place {
  list: FunctionReference<'query'>;
  idField: string;
}

const SERVERS: Place = { list: installedApi.listServers, idField: 'id' };
const APPS: Place = { list: installedApi.listApps, idField: 'serverId' };
const SKILLS: Place = { list: installedApi.listSkills, idField: 'installId' };
const OWN_SKILLS: Place = { list: installedApi.listOwnSkills, idField: 'id' };

const isRow = ({ idField }: Place, id: string) => (row: unknown) => record(row)?.[idField] === id;

type Switch = { id: string; enabled: boolean };

/** What turns one kind of thing on and off. `elsewhere`: what else lists it. */
function createSwitch(name: string, place: Place, send: (client: ConvexReactClient, args: Switch) => Promise<unknown>, elsewhere: Place[] = []) {
  const showIn = (where: Place) => (rows: unknown, { id, enabled }: Switch) =>
    Array.isArray(rows) ? rows.map((row) => (isRow(where, id)(row) ? { ...row, enabled } : row)) : rows;
  return createWish<Switch>({
    name,
    failed: "Couldn't turn that on or off",
    send,
    about: ({ id }) => id,
    query: place.list,
    read: (rows, { id }) => record(Array.isArray(rows) ? rows.find(isRow(place, id)) : undefined)?.enabled,
    show: showIn(place),
    elsewhere: elsewhere.map((where) => ({ query: where.list, show: showIn(where) })),
  });
}

const switchServer = createSwitch('server', SERVERS, (client, args) => client.mutation(installedApi.setServerEnabled, args), [APPS]);
const switchOwnSkill = createSwitch('own skill', OWN_SKILLS, (client, args) => client.mutation(installedApi.setOwnSkillEnabled, args));
const switchSkill = createSwitch('skill', SKILLS, (client, { id, enabled }) =>
  client.mutation(installedApi.setSkillEnabled, { installId: id, enabled }),
);

export function setEnabled(client: ConvexReactClient, { kind, id }: ItemRef, enabled: boolean): Promise<void> {
  const change = kind === 'skill' ? switchSkill : kind === 'custom-skill' ? switchOwnSkill : switchServer;
  return change(client, { id, enabled });
}

/** Takes a row out of the lists, until the backend answers. */
const without = (places: readonly Place[], id: string) => (store: OptimisticLocalStore) => {
  for (const place of places) {
    const rows: unknown = store.getQuery(place.list, {});
    if (Array.isArray(rows)) store.setQuery(place.list, {}, rows.filter((row) => !isRow(place, id)(row)));
  }
};

function remove(client: ConvexReactClient, { kind, id }: ItemRef): Promise<unknown> {
  const options = (...places: Place[]) => ({ optimisticUpdate: without(places, id) });
  if (kind === 'skill') return client.mutation(installedApi.uninstallSkill, { installId: id }, options(SKILLS));
  if (kind === 'custom-skill') return client.mutation(installedApi.removeOwnSkill, { id }, options(OWN_SKILLS));
  return client.mutation(installedApi.removeServer, { id }, options(SERVERS, APPS));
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
        onePress({ name: `remove ${item.id}` }, () => {
          gone?.();
          return removeWithWords([item.id], () => remove(client, item));
        }),
    }),
    [client],
  );
}
