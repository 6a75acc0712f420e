import { v } from 'convex/values';

import { backstage, mutation, query } from '../backend/functions';
import { table } from '../backend/tables';

/** By token, among the rows that all accounts share: a phone gets the notifications of one account only. */
const phones = table<{ id: string; platform: string; account: string }>('pushPhones');

/** By client: which thread is on screen there. */
const watched = table<{ id: string; threadId: string; since: number }>('watchedThreads');

const settingsTable = table<{ id: 'settings'; replies: boolean; asks: boolean; code: boolean }>('pushSettings');
const DEFAULTS = { replies: true, asks: true, code: true };

/** A client says every 30 s what it shows. One that has fallen silent shows nothing. */
const WATCH_LASTS = 60_000;

export const register = mutation({ token: v.string(), platform: v.string() }, ({ shared, account }, { token, platform }) => shared.replace(phones, { id: token, platform, account }));

export const unregister = mutation({ token: v.string() }, ({ shared, account }, { token }) => {
  if (shared.get(phones, token)?.account === account) shared.remove(phones, token);
});

export const watch = mutation({ threadId: v.string(), client: v.string() }, ({ db }, { threadId, client }) => db.replace(watched, { id: client, threadId, since: Date.now() }));

export const leave = mutation({ client: v.string() }, ({ db }, { client }) => db.remove(watched, client));

export const settings = query({}, ({ db }) => {
  const { replies, asks, code } = db.get(settingsTable, 'settings') ?? DEFAULTS;
  return { replies, asks, code };
});

export const setSettings = mutation({ replies: v.optional(v.boolean()), asks: v.optional(v.boolean()), code: v.optional(v.boolean()) }, ({ db }, changes) =>
  db.replace(settingsTable, { ...DEFAULTS, ...db.get(settingsTable, 'settings'), ...changes, id: 'settings' }),
);

/** What the account's phones have told, for tests: where notifications would go, and what is on screen. */
export const known = backstage({}, ({ db, shared, account }) => ({
  tokens: shared.find(phones, { account }).map(({ id }) => id),
  watching: db.find(watched).flatMap(({ threadId, since }) => (Date.now() - since < WATCH_LASTS ? [threadId] : [])),
}));
