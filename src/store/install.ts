import type { ConvexReactClient } from 'convex/react';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { fail, succeed } from '@/foundation/haptics';
import { createStore, useStore } from '@/foundation/store';

import { startSignIn } from './browser-sign-in';
import type { AppEntry, StoreEntry } from './entries';
import { storeApi, type Secret } from './store-api';

type Client = Pick<ConvexReactClient, 'action'>;

const NONE: ReadonlySet<string> = new Set();

/** What is being installed, by entry. */
const requests = createStore(NONE);
forgetOnSignOut('installs under way', () => requests.set(NONE));

export const useInstallRequests = (): ReadonlySet<string> => useStore(requests);

/** Names another account of an app, while it is being added. */
export const addAccountKey = (entryId: string) => `add:${entryId}`;

interface SignInTarget {
  /** Of the person's own server. */
  id: string;
  hosted: boolean;
}

/** Where one signs in to a server. */
export async function serverSignInUrl(client: Client, { id, hosted }: SignInTarget): Promise<string> {
  if (hosted) return (await client.action(storeApi.startHostedSignIn, { id })).redirectUrl;
  return (await client.action(storeApi.startOAuth, { id })).authorizationUrl;
}

/** Installs one more account of an app, and says where one signs in to it. */
export async function anotherSignInUrl(client: Client, listingId: string, hosted: boolean): Promise<string> {
  const { serverId } = await client.action(storeApi.installApp, { id: listingId, another: true });
  return serverSignInUrl(client, { id: serverId, hosted });
}

async function appSignInUrl(client: Client, { listingId, installedId, hosted }: AppEntry): Promise<string> {
  const id = installedId ?? (await client.action(storeApi.installApp, { id: listingId })).serverId;
  return serverSignInUrl(client, { id, hosted });
}

interface Outcome {
  /** The backend has taken it. A sign-in in the browser doesn't tell. */
  onSent: () => void;
  onFailure: (error: unknown, duringSignIn: boolean) => void;
}

/** Installs an entry, or begins to sign in to it. That it is installed shows in the catalogue. */
export function startInstall(
  client: Client,
  entry: StoreEntry,
  secrets: readonly Secret[] | undefined,
  { onSent, onFailure }: Outcome,
  another = false,
): void {
  const key = another ? addAccountKey(entry.id) : entry.id;
  if (entry.kind === 'app' && entry.auth === 'oauth') {
    const getUrl = () =>
      another ? anotherSignInUrl(client, entry.listingId, entry.hosted) : appSignInUrl(client, entry);
    startSignIn(key, getUrl, (error) => {
      fail();
      onFailure(error, true);
    });
    return;
  }
  if (requests.get().has(key)) return;
  requests.set(new Set([...requests.get(), key]));
  // Whoever has signed out since then hears no more of it.
  const isWanted = () => requests.get().has(key);
  send(client, entry, secrets, another)
    .then(
      () => {
        if (!isWanted()) return;
        succeed();
        onSent();
      },
      (error: unknown) => {
        if (!isWanted()) return;
        fail();
        onFailure(error, false);
      },
    )
    .finally(() => requests.set(new Set([...requests.get()].filter((other) => other !== key))));
}

const send = (client: Client, entry: StoreEntry, secrets: readonly Secret[] | undefined, another: boolean): Promise<unknown> =>
  entry.kind === 'skill'
    ? client.action(storeApi.installSkill, { id: entry.skillId })
    : client.action(storeApi.installApp, {
        id: entry.listingId,
        ...(secrets && { secrets }),
        ...(another && { another }),
      });
