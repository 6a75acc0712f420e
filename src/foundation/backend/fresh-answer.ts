import type { ConvexReactClient } from 'convex/react';
import type { FunctionReference } from 'convex/server';

import { carries, upToDate } from './line';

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

/**
 * The same for whoever is about to write over the answer: something has just gone there and back. A line that has gone without
 * a word would give what it last brought, and another device may have written since.
 */
export async function liveAnswer<Q extends FunctionReference<'query'>>(
  client: ConvexReactClient,
  query: Q,
  args: Q['_args'],
): Promise<Q['_returnType']> {
  await carries(client);
  return client.query(query, args);
}
