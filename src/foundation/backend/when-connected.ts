import type { ConvexReactClient } from 'convex/react';

/** The client holds calls back while there is no connection, for as long as it takes. */
export const whenConnected = (client: Pick<ConvexReactClient, 'connectionState' | 'subscribeToConnectionState'>) =>
  new Promise<void>((resolve) => {
    if (client.connectionState().isWebSocketConnected) return resolve();
    const stop = client.subscribeToConnectionState(({ isWebSocketConnected }) => {
      if (!isWebSocketConnected) return;
      stop();
      resolve();
    });
  });
