import type { ConvexReactClient, MutationOptions } from 'convex/react';
import type { FunctionReference } from 'convex/server';

import { hurryValues } from '@/app-state/hurry-values';
import { inTime } from '@/foundation/backend/in-time';

import { sendingIn } from './awaited-values';
import { findOutLocked, knownLocked } from './kept-threads';

/** The words of a locked thread leave the phone only sealed. */
export class LockedThreadError extends Error {
  override name = 'LockedThreadError';

  constructor() {
    super('This thread is locked.');
  }
}

type Mutation = FunctionReference<'mutation'>;
type Action = FunctionReference<'action'>;

interface Options<F extends Mutation> extends MutationOptions<F['_args']> {
  /** No reply is written to it, so it waits for no value that is still to be saved, and shows without a connection. */
  atOnce?: true;
  /** Hours later nobody thinks of it any more: it fails where the values that it waits for have no connection. */
  soon?: true;
}

/**
 * The one gate for every call that takes words of a thread to the backend as they are, or has the backend read or write
 * them. It refuses locked threads, and first finds out about one that this phone knows nothing of.
 */
function throughGate<T>(
  client: ConvexReactClient,
  threadId: string | null,
  call: () => Promise<T>,
  when: Pick<Options<Mutation>, 'atOnce' | 'soon'> = {},
): Promise<T> {
  hurryValues();
  const sending = threadId === null || when.atOnce ? undefined : sendingIn(threadId);
  if (sending) return (when.soon ? inTime(sending) : sending).then(() => throughGate(client, threadId, call, when));
  const locked = threadId === null ? false : knownLocked(client, threadId);
  if (locked === false) return call();
  if (locked === true || threadId === null) return Promise.reject(new LockedThreadError());
  return findOutLocked(client, threadId).then((isLocked) => {
    if (isLocked) throw new LockedThreadError();
    return call();
  });
}

export const plainMutation = <F extends Mutation>(
  client: ConvexReactClient,
  threadId: string | null,
  reference: F,
  args: F['_args'],
  { atOnce, soon, ...options }: Options<F> = {},
): Promise<F['_returnType']> =>
  throughGate(client, threadId, () => (client.mutation as (...call: unknown[]) => Promise<unknown>)(reference, args, options), { atOnce, soon });

export const plainAction = <F extends Action>(
  client: ConvexReactClient,
  threadId: string | null,
  reference: F,
  args: F['_args'],
): Promise<F['_returnType']> =>
  throughGate(client, threadId, () => (client.action as (...call: unknown[]) => Promise<unknown>)(reference, args));
