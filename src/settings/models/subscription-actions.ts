import type { ConvexReactClient } from 'convex/react';

import { onePress } from '@/app-state/one-press';
import { outcomeOf } from '@/foundation/backend/outcome';
import { subscriptionsApi } from '@/models/subscriptions';

type Client = Pick<ConvexReactClient, 'mutation' | 'action' | 'connectionState'>;

export const startLogin = (client: Client, provider: string) =>
  outcomeOf(
    onePress(client, { name: `sign in to ${provider}` }, () =>
      client.action(subscriptionsApi.startLogin, { provider }),
    ),
  );

export const submitLoginCode = (client: Client, provider: string, code: string) =>
  outcomeOf(client.mutation(subscriptionsApi.submitLoginCode, { provider, code }));

export const connectKey = (client: Client, provider: string, key: string) =>
  outcomeOf(client.action(subscriptionsApi.connectKey, { provider, key }));

export const cancelLogin = (client: Client, provider: string) =>
  outcomeOf(client.mutation(subscriptionsApi.cancelLogin, { provider }));

export const disconnectSubscription = (client: Client, provider: string) =>
  outcomeOf(
    onePress(client, { name: `disconnect ${provider}` }, () =>
      client.mutation(subscriptionsApi.disconnect, { provider }),
    ),
  );

/** Has the backend try whether a subscription still works. */
export function recheckSubscription(client: Client, provider: string): void {
  client
    .action(subscriptionsApi.refresh, { provider })
    .catch((error: unknown) => console.warn("Couldn't check a subscription.", error));
}
