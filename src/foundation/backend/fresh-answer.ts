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
  if (connectionOf(client) !== 'there') {
    const { connectionCount } = client.connectionState();
    await whenConnected(client);
    // Else the old socket has outlived the gap, and what it brings is new.
    if (client.connectionState().connectionCount !== connectionCount) return nextAnswer(client, query, args);
  }
  return client.query(query, args);
}

const nextAnswer = <Q extends FunctionReference<'query'>>(client: ConvexReactClient, query: Q, args: Q['_args']) =>
  new Promise<Q['_returnType']>((resolve, reject) => {
    const watch = client.watchQuery(query, args);
    const stop = watch.onUpdate(() => {
      try {
        resolve(watch.localQueryResult());
      } catch (error) {
        // The backend has yet to hear who asks.
        if (isSignedOutError(error)) return;
        reject(error as Error);
      }
      stop();
    });
  });
