import { useConvex, type ConvexReactClient } from 'convex/react';
import { useEffect } from 'react';

import { api } from '@/foundation/backend/api';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { createStore, useStore } from '@/foundation/store';

import { foldersApi } from './folders';

const lists = [api.threads.listForCurrentUser, foldersApi.list];
type ListQuery = (typeof lists)[number];

const CHECK_MS = 30;

/** The lists that nobody follows for a moment. */
const letGo = createStore<readonly ListQuery[]>([]);

/**
 * Asks the backend anew for the lists of threads and folders. The client keeps the answer to a query for as long as
 * anybody follows it, a failure too, so everybody lets go until it has forgotten that.
 */
export const askForListsAgain = () => letGo.set(lists);

/** Follows the list of threads or that of folders. */
export function useListQuery(query: ListQuery) {
  const client = useConvex();
  const isLetGo = useStore(letGo).includes(query);
  const answer = useLiveQuery(query, isLetGo ? null : {});

  useEffect(() => {
    if (!isLetGo) return;
    const timer = setInterval(() => {
      if (!holdsAnswer(client, query)) letGo.set((queries) => queries.filter((each) => each !== query));
    }, CHECK_MS);
    return () => clearInterval(timer);
  }, [client, isLetGo, query]);

  return answer;
}

function holdsAnswer(client: ConvexReactClient, query: ListQuery): boolean {
  try {
    return client.watchQuery(query, {}).localQueryResult() !== undefined;
  } catch {
    return true;
  }
}
