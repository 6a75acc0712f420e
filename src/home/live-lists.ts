import { useEffect } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { createStore, useStore } from '@/foundation/store';

type ListQuery = Parameters<typeof useLiveQuery>[0];

const isFollowed = createStore(true);

/**
 * Asks the backend anew for the lists of threads and folders. The answer to a query is kept for as long as anybody
 * follows it, a failure too, so everybody lets go for a moment.
 */
export const askForListsAgain = () => isFollowed.set(false);

/** Follows the list of threads or that of folders. */
export function useListQuery(query: ListQuery) {
  const isAsked = useStore(isFollowed);
  const answer = useLiveQuery(query, isAsked ? {} : null);
  useEffect(() => {
    if (isAsked) return;
    // All let go in the same round of effects as this one.
    const timer = setTimeout(() => isFollowed.set(true));
    return () => clearTimeout(timer);
  }, [isAsked]);
  return answer;
}
