import type { ConvexReactClient } from 'convex/react';

import { connectionOf, followConnection } from './tell-when-late';

/** The client holds calls back while there is no connection, for as long as it takes. */
export const whenConnected = (client: Pick<ConvexReactClient, 'connectionState' | 'subscribeToConnectionState'>) =>
  new Promise<void>((resolve) => {
    if (connectionOf(client) === 'there') return resolve();
    const stop = followConnection(client, () => {
      if (connectionOf(client) !== 'there') return;
      stop();
      resolve();
    });
  });
