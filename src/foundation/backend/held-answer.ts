import type { ConvexReactClient } from 'convex/react';
import type { FunctionReference } from 'convex/server';

/**
 * What the client holds of a query that some screen follows. Asks the backend for nothing: undefined when nobody
 * follows the query, when it has not answered yet, and when it failed.
 */
export function heldAnswer<Q extends FunctionReference<'query'>>(
  client: Pick<ConvexReactClient, 'watchQuery'>,
  query: Q,
  args: Q['_args'],
): Q['_returnType'] | undefined {
  try {
    return client.watchQuery(query, args).localQueryResult();
  } catch {
    return undefined;
  }
}
