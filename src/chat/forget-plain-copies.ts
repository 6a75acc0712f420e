import { tellShut } from '@/app-state/closing-with-lock';
import { tidySavedCache } from '@/blocks/saved-blocks/kept-cache';
import { forgetPosters } from '@/charts/diagrams/posters';
import { isThreadOpen } from '@/locked/thread-keys';
import { forgetCachedPictures } from '@/media/picture-cache';
import { takeBackNotifications } from '@/push/notification';
import type { KeptThread } from '@/thread-data/kept-threads';
import { dropKeptWords } from '@/thread-data/outbox';

import { forgetTranscripts, keptAt } from './kept-transcripts';

/** Deletes the phone's copies of threads that are locked now. Whose the pictures are is not known, so all of them go. */
export function forgetPlainCopies(threadIds: readonly string[]): void {
  forgetTranscripts(threadIds);
  dropKeptWords(threadIds);
  forgetPosters();
  forgetCachedPictures();
  takeBackNotifications(threadIds);
}

/** Another phone may have locked threads. To be called once the new list is the kept one. */
export function forgetNewlyLocked(
  userId: string,
  before: readonly KeptThread[] | undefined,
  threads: readonly KeptThread[],
): void {
  const plain = new Set(before?.filter(({ locked }) => !locked).map(({ id }) => id));
  // A copy may also be left from a run of the app that ended too early.
  const newly = threads.filter(({ id, locked }) => locked && (plain.has(id) || keptAt(userId, id) !== undefined));
  if (newly.length > 0) forgetPlainCopies(newly.map(({ id }) => id));
  for (const { id } of newly) if (!isThreadOpen(id)) tellShut(id);
  tidySavedCache(userId);
}
