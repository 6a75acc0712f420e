import type { ConvexReactClient } from 'convex/react';

import { createConvexClient, retireConvexClient } from '@/foundation/backend/client';
import { convexUrl } from '@/foundation/build-settings';

/** Outlives the components: a browser's Back and Forward can have the whole app mounted anew while a message waits. */
let held: { client: ConvexReactClient; userId: string | null } | undefined;
const former: ConvexReactClient[] = [];

/**
 * The backend client of who is signed in: the same one as long as they are. Each person gets one of their own, as what one
 * of them had still to send would otherwise leave in the name of the next. Undefined when it isn't known who is there.
 */
export function clientOf(userId: string | null | undefined): ConvexReactClient {
  held ??= { client: createConvexClient(convexUrl), userId: userId ?? null };
  if (userId === undefined || held.userId === userId) return held.client;
  // Nobody who wasn't signed in had anything to send.
  if (held.userId) former.push(held.client);
  held = { client: held.userId ? createConvexClient(convexUrl) : held.client, userId };
  return held.client;
}

/** To be called once nothing that is mounted uses them any more. */
export function retireFormerClients(): void {
  for (const client of former.splice(0)) retireConvexClient(client);
}
