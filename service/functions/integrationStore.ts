/*
 * Shows the store's apps with what the account has installed of each, and installs them. A store
 * listing and an installed app are joined by `integrationId`, and one listing can have several
 * installed apps. `install` writes the row that both lists then read, and `startComposioConnect`
 * gives the address where signing in goes on.
 */
import { ConvexError, v } from 'convex/values';

import { action, query } from '../backend/functions';
import { newId } from '../backend/tables';
import { takeTime } from '../backend/take-time';
import { isFree } from '../billing/account';
import { apps, isConnected } from '../store/installed';
import { APPS } from '../store/shelves';
import { openSignIn } from '../store/sign-ins';

const TAKES = 800;

export const listStore = query({}, ({ db }) =>
  APPS.map((listing) => {
    const mine = apps.all(db).filter(({ integrationId }) => integrationId === listing.id);
    const connected = mine.filter(isConnected);
    // A connected app is preferred, else the first one installed stands for the listing.
    const server = connected[0] ?? mine[0];
    if (listing.id === 'odd' && !server) return listing;
    return { ...listing, installedServerId: server?.id ?? null, installedConnected: connected.length > 0, accountCount: connected.length };
  }),
);

export const listInstalled = query({}, ({ db }) => apps.all(db).map(({ id, ...app }) => ({ ...app, serverId: id })));

/** Of the keys nothing is kept. One that says "wrong" is taken and then doesn't connect. */
export const install = action(
  { id: v.string(), secrets: v.optional(v.array(v.object({ key: v.string(), value: v.string() }))), another: v.optional(v.boolean()) },
  async (ctx, { id, secrets = [], another = false }) => {
    // The wait comes before the transaction, so all checks below see the rows as they are
    // afterwards.
    await takeTime(ctx, TAKES);
    return ctx.transact(({ db, account }) => {
      if (isFree(db, account)) throw new ConvexError('Integrations are a paid feature.');
      const listing = APPS.find((app) => app.id === id);
      if (!listing) throw new ConvexError('This app has left the store.');
      const mine = apps.all(db).filter(({ integrationId }) => integrationId === id);
      const keys = new Map(secrets.map(({ key, value }) => [key, value]));
      // An empty value counts as missing, just like a key that wasn't sent.
      if (listing.authFields?.some(({ key }) => !keys.get(key))) throw new ConvexError(`${listing.name} needs its keys.`);
      // Installing again without `another` writes over the first app, keeping its id and name.
      // With `another` a new row is made.
      const before = another ? undefined : mine[0];
      // With two installed, `another` gives place 3, and where several accounts are allowed the
      // name ends in 3. The first one has no number in its name.
      const place = before ? 1 : mine.length + 1;
      const several = listing.multiAccount && mine.length > 0;
      const app = {
        id: before?.id ?? newId(),
        name: before?.name ?? (several ? `${listing.name} ${place}` : listing.name),
        title: listing.name,
        description: listing.description,
        enabled: true,
        authMode: listing.authMode ?? 'none',
        composioConnect: listing.composioConnect ?? false,
        composioConnected: false,
        oauthConnected: false,
        needsReauth: secrets.some(({ value }) => value.includes('wrong')),
        multiAccount: listing.multiAccount ?? false,
        integrationId: id,
        account: listing.multiAccount ? `person-${place}@example.com` : undefined,
      };
      apps.put(db, app);
      return { serverId: app.id };
    });
  },
);

export const startComposioConnect = action({ id: v.string() }, (ctx, { id }) => ctx.transact((inside) => ({ redirectUrl: openSignIn(inside, id) })));
