import { describeConvexError } from '@/foundation/backend/errors';
import { record, text } from '@/foundation/readers';
import { each } from '@/message/readers/tolerant';

import type { StoreKind } from './kinds';

/** One thing that a person has installed or added. */
export interface InstalledItem {
  /** Of the whole list, and of its sign-in. */
  key: string;
  kind: StoreKind;
  id: string;
  name: string;
  enabled: boolean;
  /** How one signs in to it; null for what needs no sign-in. */
  signIn: { hosted: boolean } | null;
  connected: boolean;
  expired: boolean;
  lastError: string | null;
  /** The account that it is signed in to. */
  account: string | null;
  /** How another account of the same app can be added. */
  anotherAccount: { listingId: string; how: 'sign-in' | 'keys' } | null;
  /** One account among several of the same app. */
  oneOfSeveral: boolean;
}

/** The backend's lists. One that failed is an Error. */
interface Lists {
  apps: unknown;
  skills: unknown;
  ownSkills: unknown;
  servers: unknown;
}

type Fields = Readonly<Record<string, unknown>>;

export const serverKey = (id: string) => `server:${id}`;

const PLAIN = {
  signIn: null,
  connected: true,
  expired: false,
  lastError: null,
  account: null,
  anotherAccount: null,
  oneOfSeveral: false,
} as const;

const itemsOf = (list: unknown, read: (fields: Fields) => Omit<InstalledItem, 'id' | 'name' | 'enabled'>, idField = 'id') =>
  each(list, (entry): InstalledItem | undefined => {
    const fields = record(entry) ?? {};
    const id = text(fields[idField]);
    const name = text(fields.name);
    return id && name ? { ...read(fields), id, name, enabled: fields.enabled === true } : undefined;
  }) ?? [];

function toApp(app: Fields) {
  const hosted = app.composioConnect === true;
  const signIn = app.authMode === 'oauth' || hosted ? { hosted } : null;
  const connected = (app.authMode !== 'oauth' || app.oauthConnected === true) && (!hosted || app.composioConnected === true);
  const needsReauth = app.needsReauth === true;
  const title = text(app.title);
  return {
    key: `app:${text(app.serverId)}`,
    kind: 'app',
    signIn,
    connected,
    expired: needsReauth || app.authExpiredAt != null,
    lastError: text(app.lastError) ?? null,
    account: text(app.account) ?? null,
    anotherAccount: connected && !needsReauth ? anotherAccountOf(app, signIn !== null) : null,
    oneOfSeveral: title !== undefined && title !== app.name,
  } as const;
}

function anotherAccountOf({ multiAccount, integrationId, authMode }: Fields, signsIn: boolean): InstalledItem['anotherAccount'] {
  const listingId = text(integrationId);
  if (multiAccount !== true || !listingId) return null;
  if (signsIn) return { listingId, how: 'sign-in' };
  return authMode === 'apiKey' ? { listingId, how: 'keys' } : null;
}

const toServer = (server: Fields) =>
  ({
    ...PLAIN,
    key: serverKey(text(server.id) ?? ''),
    kind: 'server',
    signIn: server.authMode === 'oauth' ? { hosted: false } : null,
    connected: server.authMode !== 'oauth' || server.oauthConnected === true,
    expired: server.needsReauth === true,
    lastError: text(server.lastError) ?? null,
  }) as const;

/** The servers that a person has added, without those behind the store's apps. */
export const ownServersOf = (servers: unknown): unknown[] =>
  Array.isArray(servers) ? servers.filter((server) => record(server)?.fromStore !== true) : [];

export function installedItems({ apps, skills, ownSkills, servers }: Lists): InstalledItem[] {
  return [
    ...itemsOf(apps, toApp, 'serverId'),
    ...itemsOf(skills, ({ installId }) => ({ ...PLAIN, key: `skill:${text(installId)}`, kind: 'skill' }), 'installId'),
    ...itemsOf(ownSkills, ({ id }) => ({ ...PLAIN, key: `custom-skill:${text(id)}`, kind: 'custom-skill' })),
    ...itemsOf(ownServersOf(servers), toServer),
  ];
}

/** Says that a list is missing from what is shown. */
export function listProblem({ apps, skills, ownSkills, servers }: Lists): string | null {
  const failed = [apps, skills, ownSkills, servers].find((list) => list instanceof Error);
  return failed ? `Some of what's installed couldn't be loaded. ${describeConvexError(failed)}` : null;
}

interface ItemProblem {
  text: string;
  /** Something went wrong. */
  bad: boolean;
  /** The sign-in button that stands in place of the switch. */
  action: 'Connect' | 'Reconnect' | null;
}

/** What keeps an item from working. `opens` tells whether its own page can be opened from where this is said. */
export function problemOf({ kind, signIn, connected, expired, lastError }: InstalledItem, opens: boolean): ItemProblem | null {
  const toSignIn: ItemProblem['action'] = expired ? 'Reconnect' : connected ? null : 'Connect';
  const action = signIn ? toSignIn : null;
  const bad = (words: string): ItemProblem => ({ text: words, bad: true, action });
  if (expired && signIn) return bad('Sign-in expired');
  if (expired && kind !== 'server') return bad('Its key stopped working. Remove it and install it again.');
  if (expired) {
    return bad(
      opens
        ? 'Its headers stopped working. Open it to enter new ones.'
        : 'Its headers stopped working. Enter new ones in Settings, under Integrations.',
    );
  }
  if (lastError) return bad(lastError);
  return action && { text: 'Not signed in', bad: false, action };
}
