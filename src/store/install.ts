import type { ConvexReactClient } from 'convex/react';

import { onePress } from '@/app-state/one-press';
import { isCutOff } from '@/foundation/backend/errors';
import type { Read } from '@/foundation/backend/read';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { succeed } from '@/foundation/haptics';
import { createStore, useStore } from '@/foundation/store';

import { SIGN_IN_NOT_STARTED, startSignIn } from './browser-sign-in';
import { appEntryId, toEntries, type AppEntry, type StoreEntry } from './entries';
import { storeApi, type Secret } from './store-api';

type Client = Pick<ConvexReactClient, 'action' | 'query'>;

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

/** Asks for the page of a sign-in, which nobody wants to see later on. */
const pageNow = (name: string, ask: () => Promise<string>): Promise<string> =>
  onePress({ name: `sign in to ${name}` }, () =>
    ask().catch((error: unknown) => {
      // Nothing has happened yet that one would have to check.
      throw isCutOff(error) ? new Error(SIGN_IN_NOT_STARTED) : error;
    }),
  );

async function askForPage(client: Client, { id, hosted }: SignInTarget): Promise<string> {
  if (hosted) return (await client.action(storeApi.startHostedSignIn, { id })).redirectUrl;
  return (await client.action(storeApi.startOAuth, { id })).authorizationUrl;
}

/** Where one signs in to a server. */
export const serverSignInUrl = (client: Client, target: SignInTarget): Promise<string> =>
  pageNow(target.id, () => askForPage(client, target));

/** Installs one more account of an app, and says where one signs in to it. */
export const anotherSignInUrl = (client: Client, listingId: string, hosted: boolean): Promise<string> =>
  pageNow(`another ${listingId}`, async () => {
    const now = () => offerNow(client, appEntryId(listingId));
    const { serverId } = await client.action(storeApi.installApp, { id: listingId, another: true, read: { was: await now(), now } });
    return askForPage(client, { id: serverId, hosted });
  });

const appSignInUrl = (client: Client, entry: AppEntry): Promise<string> =>
  pageNow(entry.listingId, async () => {
    const { listingId, installedId, hosted } = entry;
    const id = installedId ?? (await client.action(storeApi.installApp, { id: listingId, read: asOffered(client, entry) })).serverId;
    return askForPage(client, { id, hosted });
  });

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
    startSignIn(key, getUrl, (error) => onFailure(error, true));
    return;
  }
  if (requests.get().has(key)) return;
  requests.set(new Set([...requests.get(), key]));
  const look = async () => (await isInstalled(client, entry, another)) || undefined;
  onePress({ name: `install ${key}`, look }, () => send(client, entry, secrets, another))
    .then(
      () => {
        succeed();
        onSent();
      },
      (error: unknown) => onFailure(error, false),
    )
    .finally(() => requests.set(new Set([...requests.get()].filter((other) => other !== key))));
}

const send = (client: Client, entry: StoreEntry, secrets: readonly Secret[] | undefined, another: boolean): Promise<unknown> =>
  entry.kind === 'skill'
    ? client.action(storeApi.installSkill, { id: entry.skillId, read: asOffered(client, entry) })
    : client.action(storeApi.installApp, {
        id: entry.listingId,
        read: asOffered(client, entry),
        ...(secrets && { secrets }),
        ...(another && { another }),
      });

/** All that a person goes by when they install something. Its maker may have made something else of it since. */
function offerOf({ name, description, author, verified, ...entry }: StoreEntry): string {
  const asks = entry.kind === 'app' && [entry.auth, entry.hosted, entry.fields, entry.instructions];
  return JSON.stringify([name, description, author, verified, asks]);
}

async function entryNow(client: Client, id: string): Promise<StoreEntry | undefined> {
  const [apps, skills] = await Promise.all([client.query(storeApi.listApps, {}), client.query(storeApi.listSkills, {})]);
  return toEntries(apps, skills).find((entry) => entry.id === id);
}

const offerNow = (client: Client, id: string) => entryNow(client, id).then((entry) => entry && offerOf(entry));

const asOffered = (client: Client, entry: StoreEntry): Read => ({ was: offerOf(entry), now: () => offerNow(client, entry.id) });

/** Whether the store has taken the entry by now, or one more account of it than before. An app may still have to connect. */
async function isInstalled(client: Client, entry: StoreEntry, another: boolean): Promise<boolean> {
  const now = await entryNow(client, entry.id);
  if (now?.kind !== 'app' || entry.kind !== 'app') return now?.installed === true;
  if (another) return now.accountCount > entry.accountCount;
  return now.installed || (entry.installedId === null && now.installedId !== null);
}
