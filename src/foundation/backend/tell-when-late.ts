import type { ConvexReactClient } from 'convex/react';

import { network } from '@/platform/network';

import { describeConvexError } from './errors';

/** A call that takes longer may be waiting for a connection. */
export const LATE_MS = 6000;

type Client = Pick<ConvexReactClient, 'connectionState'>;

/** A closed client has no state to give, and its person has left. */
export function connectionOf(client: Client): 'there' | 'lost' | 'closed' {
  try {
    return client.connectionState().isWebSocketConnected && !network.isGone() ? 'there' : 'lost';
  } catch {
    return 'closed';
  }
}

/** Calls `changed` whenever `connectionOf` may give another answer, until the returned function is called. */
export function followConnection(client: Pick<ConvexReactClient, 'subscribeToConnectionState'>, changed: () => void): () => void {
  const stops = [client.subscribeToConnectionState(changed), network.follow(changed)];
  return () => stops.forEach((stop) => stop());
}

/** The backend's client holds calls until there is a connection, and says nothing of it. Then the person is told. */
export async function tellWhenLate<Result>(
  client: Client,
  call: Promise<Result>,
  tell: (words: string) => void,
): Promise<Result> {
  // A connection that broke without a word is noticed only after a while.
  const timer = setInterval(() => {
    const connection = connectionOf(client);
    if (connection === 'there') return;
    clearInterval(timer);
    if (connection === 'lost') tell(describeConvexError('connection lost'));
  }, LATE_MS);
  try {
    return await call;
  } finally {
    clearInterval(timer);
  }
}
