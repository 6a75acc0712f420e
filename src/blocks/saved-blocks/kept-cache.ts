import { forgetOnSignOut } from '@/foundation/forget-user';
import { keepValue, keptValue, writeKept } from '@/foundation/kept-values';
import { keptThreads } from '@/thread-data/kept-threads';

import { forgetAllSaved, publishSaved, seedSaved, snapshotSaved, type SavedRow } from './saved-rows';

/** The phone's own copy of the saved values, so that blocks show them before the backend has answered. */
const KEY = 'ui-states';

let seededFor: string | null = null;

export function readSavedCache(userId: string | null | undefined): void {
  if (!userId || userId === seededFor) return;
  seededFor = userId;
  seedSaved(keptValue(KEY, userId));
}

function keepSavedCache(userId: string): void {
  const mayKeep = plainThreads(userId);
  keepValue(
    KEY,
    userId,
    snapshotSaved().filter(([threadId]) => mayKeep(threadId)),
  );
}

/** A thread can be locked or deleted while it is closed. */
function plainThreads(userId: string): (threadId: unknown) => boolean {
  const listed = keptThreads(userId);
  const plain = new Set<unknown>(listed?.filter(({ locked }) => !locked).map(({ id }) => id));
  return (threadId) => !listed || plain.has(threadId);
}

/** Clears at once what the phone has of threads that are locked or deleted now. */
export function tidySavedCache(userId: string): void {
  const kept = keptValue(KEY, userId);
  const mayKeep = plainThreads(userId);
  if (!Array.isArray(kept) || kept.every((entry) => Array.isArray(entry) && mayKeep(entry[0]))) return;
  // What was not read yet would be lost.
  readSavedCache(userId);
  keepSavedCache(userId);
  writeKept(KEY);
}

/** Takes the saved values of a thread as the backend gave them. */
export function takeSavedRows(
  userId: string | null | undefined,
  threadId: string,
  rows: readonly SavedRow[],
  isLocked = false,
): void {
  publishSaved(threadId, rows, isLocked);
  if (!userId) return;
  keepSavedCache(userId);
  if (isLocked) writeKept(KEY);
}

export function forgetSavedCache(): void {
  seededFor = null;
  forgetAllSaved();
}

forgetOnSignOut('whose saved values were read', forgetSavedCache);
