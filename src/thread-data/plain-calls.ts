import type { ConvexReactClient, MutationOptions } from 'convex/react';
import type { FunctionReference } from 'convex/server';

import { hurryValues } from '@/app-state/hurry-values';
import { setPlainGate } from '@/app-state/plain-words';
import { hasJustCarried, soon, soonCarries, type Noted } from '@/foundation/backend/line';
import type { PlainOnly } from '@/foundation/backend/reference';

import { sendingIn } from './awaited-values';
import { findOutLocked, hasLock, lockOf } from './locks';

/** The words of a locked thread leave the phone only sealed. */
export class LockedThreadError extends Error {
  override name = 'LockedThreadError';

  constructor() {
    super('This thread is locked.');
  }
}

type Mutation = PlainOnly<FunctionReference<'mutation'>>;
type Action = PlainOnly<FunctionReference<'action'>>;

interface Options<F extends Mutation> extends MutationOptions<F['_args']>, Noted {
  /** No reply is written to it, so it waits for no value that is still to be saved, and shows without a connection. */
  atOnce?: true;
}

/**
 * The one gate for every call that takes words of a thread to the backend as they are, or has the backend read or write
 * them. It refuses locked threads, and first finds out about one that this phone knows nothing of.
 */
function throughGate<T>(
  client: ConvexReactClient,
  threadId: string | null,
  call: () => Promise<T>,
  when: Pick<Options<Mutation>, 'atOnce'> = {},
): Promise<T> {
  hurryValues();
  const sending = threadId === null || when.atOnce ? undefined : sendingIn(threadId);
  const again = () => throughGate(client, threadId, call, when);
  if (sending) return soon(sending).then(again);
  // Another device may have locked the thread, and a line that only looks whole doesn't tell.
  if (threadId !== null && !hasJustCarried(client)) return soonCarries(client).then(again);
  const lock = lockOf(client, threadId);
  if (lock === 'plain' || threadId === null) return call();
  if (hasLock(lock)) return Promise.reject(new LockedThreadError());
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
  { atOnce, ...options }: Options<F> = {},
): Promise<F['_returnType']> =>
  throughGate(client, threadId, () => (client.mutation as (...call: unknown[]) => Promise<unknown>)(reference, args, options), { atOnce });

setPlainGate(plainMutation);

export const plainAction = <F extends Action>(
  client: ConvexReactClient,
  threadId: string | null,
  reference: F,
  args: F['_args'],
): Promise<F['_returnType']> =>
  throughGate(client, threadId, () => (client.action as (...call: unknown[]) => Promise<unknown>)(reference, args));
