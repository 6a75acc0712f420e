import type { ConvexReactClient } from 'convex/react';
import type { FunctionReference } from 'convex/server';

import { upToDate } from './line';

/**
 * Asks the backend, and waits for a connection first. The client would answer at once with what it holds of a query that
 * some screen follows, and that is as old as the connection that was lost.
 */
export async function freshAnswer<Q extends FunctionReference<'query'>>(
  client: ConvexReactClient,
  query: Q,
  args: Q['_args'],
): Promise<Q['_returnType']> {
  await upToDate(client);
  return client.query(query, args);
}
