import type { ConvexReactClient } from 'convex/react';

import { onePress } from '@/app-state/one-press';
import { outcomeOf } from '@/foundation/backend/outcome';
import type { Read } from '@/foundation/backend/read';
import { readSubscriptions, subscriptionsApi } from '@/models/subscriptions';

import { toRecord, type SubscriptionRecord } from './subscription-record';

type Client = Pick<ConvexReactClient, 'mutation' | 'action' | 'query'>;

const standingOf = ({ state, plan, hint }: SubscriptionRecord) => JSON.stringify([state, plan, hint]);

/** The key or plan that the person has before them. Another device may have put another one in its place. */
const asItStands = (client: Client, subscription: SubscriptionRecord): Read => ({
  was: standingOf(subscription),
  async now() {
    const { list } = readSubscriptions(await client.query(subscriptionsApi.list, {}));
    return list.filter(({ provider }) => provider === subscription.provider).map((now) => standingOf(toRecord(now)))[0];
  },
});

export const startLogin = (client: Client, provider: string) =>
  outcomeOf(
    onePress({ name: `sign in to ${provider}` }, () =>
      client.action(subscriptionsApi.startLogin, { provider }),
    ),
  );

export const submitLoginCode = (client: Client, provider: string, code: string) =>
  outcomeOf(client.mutation(subscriptionsApi.submitLoginCode, { provider, code }));

/** Takes the place of the key that is there. */
export const connectKey = (client: Client, subscription: SubscriptionRecord, key: string) =>
  outcomeOf(client.action(subscriptionsApi.connectKey, { provider: subscription.provider, key, read: asItStands(client, subscription) }));

export const cancelLogin = (client: Client, provider: string) =>
  outcomeOf(client.mutation(subscriptionsApi.cancelLogin, { provider }));

/** `subscription` is as the person was asked about it. */
export const disconnectSubscription = (client: Client, subscription: SubscriptionRecord) =>
  outcomeOf(
    onePress({ name: `disconnect ${subscription.provider}` }, () =>
      client.mutation(subscriptionsApi.disconnect, { provider: subscription.provider, read: asItStands(client, subscription) }),
    ),
  );

/** Has the backend try whether a subscription still works. */
export function recheckSubscription(client: Client, provider: string): void {
  client
    .action(subscriptionsApi.refresh, { provider })
    .catch((error: unknown) => console.warn("Couldn't check a subscription.", error));
}
