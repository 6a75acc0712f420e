import { forgetOnSignOut } from '@/foundation/forget-user';
import { keepValue, keptValue } from '@/foundation/kept-values';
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

export function keepSavedCache(userId: string | null | undefined): void {
  if (!userId) return;
  // A thread can be locked while it is closed.
  const locked = new Set(keptThreads(userId)?.filter((thread) => thread.locked).map(({ id }) => id));
  keepValue(
    KEY,
    userId,
    snapshotSaved().filter(([threadId]) => !locked.has(threadId)),
  );
}

/** Takes the saved values of a thread as the backend gave them. */
export function takeSavedRows(
  userId: string | null | undefined,
  threadId: string,
  rows: readonly SavedRow[],
  isLocked = false,
): void {
  publishSaved(threadId, rows, isLocked);
  keepSavedCache(userId);
}

export function forgetSavedCache(): void {
  seededFor = null;
  forgetAllSaved();
}

forgetOnSignOut('whose saved values were read', forgetSavedCache);
