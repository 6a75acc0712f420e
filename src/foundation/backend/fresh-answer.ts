import type { ConvexReactClient } from 'convex/react';
import type { FunctionReference } from 'convex/server';

import { isSignedOutError } from './errors';
import { connectionOf } from './tell-when-late';
import { whenConnected } from './when-connected';

/**
 * Asks the backend, and waits for a connection first. The client would answer at once with what it holds of a query that
 * some screen follows, and that is as old as the connection that was lost.
 */
export async function freshAnswer<Q extends FunctionReference<'query'>>(
  client: ConvexReactClient,
  query: Q,
  args: Q['_args'],
): Promise<Q['_returnType']> {
  if (connectionOf(client) === 'there') return client.query(query, args);
  const { connectionCount } = client.connectionState();
  const isNewSocket = () => client.connectionState().connectionCount !== connectionCount;
  const watch = client.watchQuery(query, args);
  let stop = () => {};
  // Followed from now on: a socket may be back, and bring its answer, before the browser says that it has a network.
  const next = new Promise<Q['_returnType']>((resolve, reject) => {
    stop = watch.onUpdate(() => {
      if (!isNewSocket()) return;
      try {
        resolve(watch.localQueryResult());
      } catch (error) {
        // Else the backend has yet to hear who asks.
        if (!isSignedOutError(error)) reject(error as Error);
      }
    });
  });
  // An old socket that has outlived the gap brings what is new.
  const later = whenConnected(client).then(() => (isNewSocket() ? next : client.query(query, args)));
  return Promise.race([next, later]).finally(stop);
}
