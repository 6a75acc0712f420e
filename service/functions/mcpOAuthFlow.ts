/*
 * Carries a sign-in from its opening to its answer: `startOAuth` opens one, `signInPage` names
 * what it is for, and `answerSignIn` uses it up. The id it leads to may belong to a store app or
 * to an added server, so both are tried.
 */
import { v } from 'convex/values';

import { action, backstage, mutation } from '../backend/functions';
import { apps, servers } from '../store/installed';
import { openSignIn, signIns } from '../store/sign-ins';

export const startOAuth = action({ id: v.string() }, (ctx, { id }) => ctx.transact((inside) => ({ authorizationUrl: openSignIn(inside, id) })));

export const disconnectOAuth = mutation({ id: v.string() }, ({ db }, { id }) => void servers.change(db, id, { oauthConnected: false }));

/** What the sign-in page is for; null when it has been answered. */
export const signInPage = backstage({ id: v.string() }, ({ db }, { id }) => {
  const serverId = db.get(signIns, id)?.serverId ?? '';
  return (apps.find(db, serverId) ?? servers.find(db, serverId))?.name ?? null;
});

export const answerSignIn = backstage({ id: v.string(), does: v.boolean() }, ({ db }, { id, does }) => {
  const serverId = db.get(signIns, id)?.serverId;
  // Removed before the answer is looked at, so a refusal uses it up too. A second answer then
  // finds no server and changes nothing.
  db.remove(signIns, id);
  if (!does || !serverId) return;
  const signedIn = { oauthConnected: true, needsReauth: false };
  apps.change(db, serverId, { ...signedIn, composioConnected: true });
  servers.change(db, serverId, { ...signedIn, lastError: undefined, lastConnectedAt: Date.now() });
});
