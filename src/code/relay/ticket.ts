import type { ConvexReactClient } from 'convex/react';
import { ConvexError } from 'convex/values';

import { describeConvexError } from '@/foundation/backend/errors';
import { inTime } from '@/foundation/backend/in-time';
import { mutation } from '@/foundation/backend/reference';

/** Opens the way to one of the person's computers, for a short time. */
export interface Ticket {
  /** The socket's address at the relay. */
  url: string;
  ticket: string;
}

const getTicket = mutation<{ deviceId: string }, Ticket>('codeLine:ticket');

/** Why there is no ticket, in words for the person. */
class TicketError extends Error {
  readonly reason: 'offline' | 'outdated' | 'refused';

  constructor(error: unknown) {
    // "Studio Mac is offline." is about the computer; elsewhere such words are taken to be about this phone.
    const said = error instanceof ConvexError && typeof error.data === 'string' ? error.data : '';
    const isOffline = /offline/i.test(said);
    const words = isOffline ? said : describeConvexError(error);
    const isVague = /^server error$|went wrong on our end/i.test(words);
    super(isVague ? 'Couldn’t reach Korvu Code on that computer.' : words);
    this.reason = isOffline ? 'offline' : /update the korvu app/i.test(words) ? 'outdated' : 'refused';
  }
}

/** Throws a `TicketError`. */
export async function ticketFor(client: Pick<ConvexReactClient, 'mutation'>, deviceId: string): Promise<Ticket> {
  try {
    const { url, ticket } = await inTime(client.mutation(getTicket, { deviceId }));
    return { url, ticket };
  } catch (error) {
    throw new TicketError(error);
  }
}
