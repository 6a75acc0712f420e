import type { ConvexReactClient } from 'convex/react';

import { describeConvexError } from '@/foundation/backend/errors';
import { threadApi } from '@/foundation/backend/thread-api';
import { DerivationCancelled } from '@/foundation/crypto/pbkdf2';
import { isLiveRow } from '@/message/message';
import type { ServerRow } from '@/message/server-row';
import { platformDigest } from '@/platform/platform-digest';
import { randomBytes } from '@/platform/random-bytes';

import { openLockWithPassword, openLockWithRecoveryCode, type DerivationOptions } from './lock-keys';
import { lockedApi, type Body, type ThreadLock } from './locked-api';
import { normalizeRecoveryCode, RECOVERY_CODE_LENGTH, wrongLengthWords } from './recovery-key';
import { openText, seal, UNREADABLE } from './sealed-text';
import { forgetKey, holdKey, isThreadOpen, readKey, readPlaintext, shutLocks } from './thread-keys';
import { hasTurnUnderWay } from './turns-under-way';

const SLICE_MS = 48;
const UNREADABLE_TITLE = 'Unlocked chat';
const REPLY_UNDER_WAY = 'Wait for the reply to finish, then remove the lock.';

/** Its message is a sentence for the person. */
class UnlockError extends Error {
  override name = 'UnlockError';
}

export const unlockFailure = (error: unknown, fallback: string): string =>
  error instanceof UnlockError ? error.message : fallback;

export const isCalledOff = (error: unknown): boolean => error instanceof DerivationCancelled;

async function readLock(client: Pick<ConvexReactClient, 'query'>, threadId: string): Promise<ThreadLock> {
  const lock = await client.query(lockedApi.lockFor, { threadId }).catch((error: unknown) => {
    throw new UnlockError(describeConvexError(error));
  });
  if (lock) return lock;
  throw new UnlockError('This thread is not locked anymore.');
}

function keyFor(threadId: string): Uint8Array {
  const key = readKey(threadId);
  if (!key) throw new UnlockError('Unlock this thread first.');
  return key;
}

/** Opens the thread on this phone. It takes long, so it tells how far it is and can be called off. */
export async function unlockWithPassword(
  client: Pick<ConvexReactClient, 'query'>,
  threadId: string,
  password: string,
  options: Pick<DerivationOptions, 'onProgress' | 'cancelled'> = {},
): Promise<void> {
  const { lock } = await readLock(client, threadId);
  const key = await openLockWithPassword(lock, password, { ...options, sliceMs: SLICE_MS, platformDigest }).catch(
    (error: unknown) => {
      throw isCalledOff(error) ? error : new UnlockError('That password is not right.');
    },
  );
  holdKey(threadId, key);
}

export async function unlockWithRecoveryCode(
  client: Pick<ConvexReactClient, 'query'>,
  threadId: string,
  typed: string,
): Promise<void> {
  const { length } = normalizeRecoveryCode(typed);
  if (length !== RECOVERY_CODE_LENGTH) throw new UnlockError(wrongLengthWords(length));
  const { lock } = await readLock(client, threadId);
  let key: Uint8Array;
  try {
    key = openLockWithRecoveryCode(lock, typed);
  } catch {
    throw new UnlockError('That recovery key is not right.');
  }
  holdKey(threadId, key);
}

/** Whether a key is that of the thread's lock, which another device may have replaced. */
export async function opensLock(client: Pick<ConvexReactClient, 'query'>, threadId: string, key: Uint8Array): Promise<boolean> {
  const lock: ThreadLock | null = await client.query(lockedApi.lockFor, { threadId });
  return !lock?.lockedTitle || openText(key, lock.lockedTitle) !== UNREADABLE;
}

export const relock = (threadId: string): void => shutLocks([threadId]);

export async function renameLockedThread(
  client: Pick<ConvexReactClient, 'mutation'>,
  threadId: string,
  title: string,
): Promise<void> {
  const lockedTitle = seal(keyFor(threadId), title, randomBytes);
  await client.mutation(lockedApi.setLockedTitle, { threadId, lockedTitle });
}

/** Takes the lock off for good. The backend refuses when a message has come since its rows were read. */
export async function removeLock(
  client: Pick<ConvexReactClient, 'query' | 'mutation'>,
  threadId: string,
): Promise<void> {
  const key = keyFor(threadId);
  if (hasTurnUnderWay(threadId)) throw new UnlockError(REPLY_UNDER_WAY);
  const [rows, { lockedTitle }] = await Promise.all([
    client.query(threadApi.messages.listForThread, { threadId }) as Promise<readonly ServerRow[]>,
    readLock(client, threadId),
  ]);
  // Whichever phone writes it: an unlocked thread takes the words of such a reply only as those of a stopped one.
  if (rows.some(isLiveRow)) throw new UnlockError(REPLY_UNDER_WAY);
  const bodies = rows.map(({ id, content }): Body => ({ messageId: id, content: openText(key, content) }));
  if (bodies.some(({ content }) => content === UNREADABLE)) {
    throw new UnlockError("Some messages can't be decrypted, so the lock stays on.");
  }
  const title = lockedTitle ? openText(key, lockedTitle) : '';
  await client.mutation(lockedApi.removeLock, {
    threadId,
    title: title && title !== UNREADABLE ? title : UNREADABLE_TITLE,
    bodies,
  });
  forgetKey(threadId);
}

/** The title in plain words, while the thread is open here. Only the first time counts as a use of the key. */
export function openedTitle(threadId: string, lockedTitle: string | undefined): string | undefined {
  if (!lockedTitle || !isThreadOpen(threadId)) return undefined;
  const known = readPlaintext(lockedTitle);
  const key = known === undefined ? readKey(threadId) : undefined;
  const title = key ? openText(key, lockedTitle) : known;
  return title === UNREADABLE ? undefined : title;
}

interface ListedLock {
  id: string;
  locked: boolean;
  lockedTitle?: string;
}

/**
 * Another device may have taken a lock off and made a new one. The key that is held here is then the old one: it opens
 * nothing any more, and what was sealed with it could be read nowhere. The new title tells, and only once: a damaged one
 * must not shut the thread again and again.
 */
export function shutReplacedLocks(before: readonly ListedLock[] | undefined, threads: readonly ListedLock[]): void {
  const former = new Map(before?.map(({ id, lockedTitle }) => [id, lockedTitle]));
  const isReplaced = ({ id, locked, lockedTitle }: ListedLock) =>
    locked &&
    lockedTitle !== undefined &&
    lockedTitle !== former.get(id) &&
    isThreadOpen(id) &&
    openedTitle(id, lockedTitle) === undefined;
  shutLocks(threads.filter(isReplaced).map(({ id }) => id));
}
