import { createConnection, type Connection } from '@/code/relay/connection';
import type { Ticket } from '@/code/relay/ticket';

import type { CardRef } from '../records/calls';
import { readPullPatch, type WholePatch } from './patch-pages';

/** The way to the computer of one pull request, for as long as its sheet is open. */
export interface PullConnection {
  connection: Connection;
  /** A new one with every call. */
  ticket: () => Promise<Ticket>;
  patch: (ref: CardRef) => Promise<WholePatch | undefined>;
  close: () => void;
}

export function connectPull(ticket: () => Promise<Ticket>): PullConnection {
  const connection = createConnection({ ticket });
  const reading = new AbortController();
  return {
    connection,
    ticket,
    patch: (ref) => readPullPatch(ticket, ref, reading.signal),
    close() {
      reading.abort();
      connection.close();
    },
  };
}
