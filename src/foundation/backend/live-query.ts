import { useConvexAuth, useQueries } from 'convex/react';
import type { FunctionReference } from 'convex/server';
import type { Value } from 'convex/values';
import { useMemo } from 'react';

import { useStore } from '../store';
import { wishes, withWishes } from './wishes';

type Query = FunctionReference<'query'>;
type Answer<Q extends Query> = Q['_returnType'] | Error | undefined;

type Queries = Readonly<Record<string, { query: Query; args: Record<string, Value> }>>;

const NOTHING: Queries = {};

/**
 * Follows a backend query while someone is signed in. Undefined until it has answered, an Error when it failed: the
 * client's own `useQuery` would take the page down. Without arguments nothing is asked.
 */
export function useLiveQuery<Q extends Query>(query: Q, args: Q['_args'] | null): Answer<Q> {
  const { isAuthenticated } = useConvexAuth();
  return useOpenQuery(query, isAuthenticated ? args : null);
}

/** The same for a query that the backend answers to everyone. */
export function useOpenQuery<Q extends Query>(query: Q, args: Q['_args'] | null): Answer<Q> {
  const key = args && JSON.stringify(args);
  const queries = useMemo(() => (key === null ? NOTHING : { answer: { query, args: JSON.parse(key) } }), [query, key]);
  return useLiveQueries(queries).answer;
}

/** Follows several queries, each by its key. The same object must stand for the same queries. */
export function useLiveQueries(queries: Queries): Readonly<Record<string, Answer<Query>>> {
  const answers = useQueries(queries);
  const all = useStore(wishes);
  return useMemo(() => {
    const shown = Object.entries(queries).map(([key, { query, args }]) => [key, withWishes(query, args, answers[key], all)]);
    return Object.fromEntries(shown);
  }, [queries, answers, all]);
}

/** What the phone itself has kept of a query without arguments, with what is wished. */
export function useWished<Kept>(query: Query, kept: Kept): Kept {
  const all = useStore(wishes);
  return useMemo(() => withWishes(query, {}, kept, all) as Kept, [query, kept, all]);
}
