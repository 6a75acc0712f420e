import type { ConvexReactClient } from 'convex/react';

import { api } from '@/foundation/backend/api';
import { describeConvexError } from '@/foundation/backend/errors';
import { tellWaits } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { DerivationCancelled } from '@/foundation/crypto/pbkdf2';
import type { ServerRow } from '@/message/server-row';
import { platformDigest } from '@/platform/platform-digest';
import { randomBytes } from '@/platform/random-bytes';

import { createLock, UnsupportedPassword, type DerivationOptions } from './lock-keys';
import type { LockRequest } from './lock-request';
import { lockedApi, type Body } from './locked-api';
import { locksUnderWay, whileLocking } from './locks-under-way';
import { seal, sealText } from './sealed-text';
import { forgetKey, holdKey } from './thread-keys';
import { endUnseen, keepUnseen } from './unseen-key';

const SLICE_MS = 64;
/** Seals in the place of an empty title. */
const LOCKED_TITLE = 'Locked chat';
const IS_LOCKING = 'Korvu is locking this thread. It waits for a connection.';
const REPLY_RUNS = 'Wait for the reply to finish, then lock this thread.';

/** Its message is a sentence for the person. */
class LockError extends Error {
  override name = 'LockError';
}

/** The backend's refusals, by what it says. */
const REFUSALS: [part: RegExp, sentence: string][] = [
  [/already locked/i, 'This thread is already locked.'],
  [/wait for the reply/i, REPLY_RUNS],
  [/changed during the lock/i, 'This thread changed while it was being locked. Try again.'],
  [/incognito/i, "A temporary chat can't be locked."],
];

export const lockFailure = (error: unknown): string =>
  error instanceof LockError || error instanceof UnsupportedPassword
    ? error.message
    : "Korvu couldn't lock this thread. Try again.";

export const isCancelled = (error: unknown): boolean => error instanceof DerivationCancelled;

async function ask<T>(call: Promise<T>): Promise<T> {
  try {
    return await call;
  } catch (error) {
    const words = describeConvexError(error);
    throw new LockError(REFUSALS.find(([part]) => part.test(words))?.[1] ?? words);
  }
}

interface Options extends Pick<DerivationOptions, 'onProgress' | 'cancelled'> {
  /** Called when the lock may hold, and there is no line to hear so. */
  onWait?: () => void;
}

/**
 * Seals a thread under a password and gives the recovery key, which exists nowhere else. The phone goes on holding the
 * thread open.
 */
export async function lockThread(client: ConvexReactClient, thread: LockRequest, password: string, options: Options): Promise<string> {
  // Its sheet may be closed while it waits for a line.
  if (locksUnderWay.get().has(thread.id)) throw new LockError(IS_LOCKING);
  const running = await ask(client.query(api.threads.runningThreadIds, {}));
  if (Array.isArray(running) && running.includes(thread.id)) throw new LockError(REPLY_RUNS);
  return whileLocking(thread.id, () => sealThread(client, thread, password, options));
}

async function sealThread(client: ConvexReactClient, thread: LockRequest, password: string, options: Options): Promise<string> {
  const { id: threadId, title } = thread;
  const { envelope, contentKey, recoveryCode } = await createLock(password, randomBytes, {
    ...options,
    sliceMs: SLICE_MS,
    platformDigest,
  });
  try {
    const rows = (await ask(client.query(threadApi.messages.listForThread, { threadId }))) as ServerRow[];
    const bodies = await sealRows(rows, contentKey, options.cancelled);
    const lockedTitle = seal(contentKey, title || LOCKED_TITLE, randomBytes);
    holdKey(threadId, contentKey);
    // Only this phone can show its recovery key.
    keepUnseen(threadId, seal(contentKey, recoveryCode, randomBytes));
    const locking = client.mutation(lockedApi.lockThread, { threadId, lock: envelope, lockedTitle, bodies });
    await ask(tellWaits(client, locking, () => options.onWait?.()));
  } catch (error) {
    endUnseen(threadId);
    forgetKey(threadId);
    contentKey.fill(0);
    throw error;
  }
  return recoveryCode;
}

async function sealRows(rows: readonly ServerRow[], key: Uint8Array, cancelled?: () => boolean): Promise<Body[]> {
  const bodies: Body[] = [];
  let began = performance.now();
  for (const { id, content } of rows) {
    bodies.push({ messageId: id, content: sealText(key, content) });
    if (performance.now() - began < SLICE_MS) continue;
    await new Promise((resolve) => setTimeout(resolve, 0));
    if (cancelled?.()) throw new DerivationCancelled();
    began = performance.now();
  }
  return bodies;
}
