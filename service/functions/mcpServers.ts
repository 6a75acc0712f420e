/*
 * Lists, edits and tests MCP servers from two sources: apps installed from the store and servers
 * added by hand. Both are addressed by a plain id, so functions that accept either try the apps
 * first and then the servers. Adding and updating concern the second kind alone.
 */
import { v } from 'convex/values';

import { action, backstage, mutation, query } from '../backend/functions';
import { newId } from '../backend/tables';
import { takeTime } from '../backend/take-time';
import { apps, servers, type Server } from '../store/installed';

const TAKES = 800;
const headers = v.array(v.object({ key: v.string(), value: v.optional(v.string()) }));

/**
 * Apps are given an address made from their id and an empty header list, so both kinds come out in
 * one shape. `fromStore` tells them apart.
 */
export const listServers = query({}, ({ db }) => [
  ...apps.all(db).map(({ id, name, enabled, authMode, oauthConnected, needsReauth }) => ({
    ...{ id, name, enabled, authMode, oauthConnected, needsReauth },
    url: `https://${id}.example/mcp`,
    headers: [],
    fromStore: true,
  })),
  ...servers.all(db).map((server) => ({ ...server, fromStore: false })),
]);

export const setServerEnabled = mutation({ id: v.string(), enabled: v.boolean() }, ({ db }, { id, enabled }) => {
  // The second change is tried only when the first finds nothing, and the error comes when neither
  // does.
  if (!apps.change(db, id, { enabled }) && !servers.change(db, id, { enabled })) throw new Error('Server not found');
});

export const removeServer = mutation({ id: v.string() }, ({ db }, { id }) => (apps.find(db, id) ? apps : servers).remove(db, id));

/** A header without a value keeps the one that it has. */
const kept = (next: { key: string; value?: string }[], before: Server['headers'] = []): Server['headers'] =>
  next.map(({ key, value }) => ({ key, hasValue: value !== undefined || before.some((header) => header.key === key && header.hasValue) }));

export const addServer = mutation({ name: v.string(), url: v.string(), authMode: v.string(), headers }, ({ db }, { headers: given, ...server }) => {
  const id = newId();
  // Header values aren't stored, only whether there is one. A new server has no earlier headers to
  // fall back on, so a header given without a value gets `hasValue: false`.
  servers.put(db, { ...server, id, headers: kept(given), enabled: true, oauthConnected: false, needsReauth: false });
  return id;
});

export const updateServer = mutation({ id: v.string(), name: v.string(), url: v.string(), headers }, ({ db }, { id, headers: given, ...fields }) => {
  const before = servers.find(db, id);
  if (!before) throw new Error('Server not found');
  // A sign-in belongs to the address it was made for, so a new URL drops it while a new name alone
  // doesn't. Headers are matched by key: `A` sent without a value stays filled if it was, but
  // renamed to `B` it counts as empty.
  const moved = before.url !== fields.url;
  servers.put(db, { ...before, ...fields, headers: kept(given, before.headers), oauthConnected: before.oauthConnected && !moved });
});

const TOOLS = ['list_files', 'read_file', 'write_file', 'search', 'rename', 'delete', 'share'];

/** Calls nobody. The hosts that begin with "down" don't answer. */
export const testConnection = action({ id: v.optional(v.string()), url: v.string(), headers }, async (ctx, { id, url }) => {
  await takeTime(ctx, TAKES);
  // An address that can't be parsed makes `URL` throw, so the action fails instead of answering
  // `ok: false`.
  const ok = !new URL(url).hostname.startsWith('down');
  ctx.transact(({ db }) => {
    // A test without an id, as for a server not yet added, writes nothing, and neither does a
    // failed one.
    if (ok && id) servers.change(db, id, { needsReauth: false, lastError: undefined, lastConnectedAt: Date.now() });
  });
  return ok ? { ok, tools: TOOLS.map((name) => ({ name })) } : { ok, tools: [], error: 'The server didn’t answer. Click its status page to see why.' };
});

/** Puts a server into any state that one wants to look at. */
export const stand = backstage({ id: v.string(), fields: v.any() }, ({ db }, { id, fields }) => void servers.change(db, id, fields));
