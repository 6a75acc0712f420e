import type { ConvexReactClient } from 'convex/react';

import { describeConvexError } from './errors';
import { connectionOf } from './line';

/** A call that takes longer may be waiting for a connection. */
export const LATE_MS = 6000;

type Client = Pick<ConvexReactClient, 'connectionState'>;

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
