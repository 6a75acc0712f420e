import { useLiveQuery } from '@/foundation/backend/live-query';
import { createStore, useStore } from '@/foundation/store';

type ListQuery = Parameters<typeof useLiveQuery>[0];

/** Long enough for everyone who follows the lists to let go. */
const PAUSE_MS = 50;

const isFollowing = createStore(true);

/** Follows the list of threads or that of folders. */
export const useListQuery = (query: ListQuery) => useLiveQuery(query, useStore(isFollowing) ? {} : null);

/**
 * Asks the backend for both lists anew. It keeps the answer of a query, also a failure, for as long as anybody follows
 * it, so all let go for a moment.
 */
export function askForListsAgain(): void {
  isFollowing.set(false);
  setTimeout(() => isFollowing.set(true), PAUSE_MS);
}
