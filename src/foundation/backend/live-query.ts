import { useConvexAuth, useQueries, type ConvexReactClient } from 'convex/react';
import type { FunctionReference } from 'convex/server';
import type { Value } from 'convex/values';
import { useEffect, useMemo, useState } from 'react';

import { createStore, useStore } from '../store';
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

/** Nobody follows what has failed for a moment. */
const resting = createStore(false);
/** What was let go. */
const letGo = new Set<Queries[string]>();

const CHECK_MS = 30;
/** Whoever else follows a query that failed must not hold up the others. */
const LONGEST_REST_MS = 5000;

/**
 * Asks the backend anew for everything that has failed. The client keeps the answer to a query for as long as anybody
 * follows it, a failure too, so everybody lets go until it has forgotten that.
 */
export function askAgain(client: ConvexReactClient): void {
  if (resting.get()) return;
  resting.set(true);
  const until = Date.now() + LONGEST_REST_MS;
  const timer = setInterval(() => {
    if (Date.now() < until && [...letGo].some((query) => holdsAnswer(client, query))) return;
    clearInterval(timer);
    letGo.clear();
    resting.set(false);
  }, CHECK_MS);
}

function holdsAnswer(client: ConvexReactClient, { query, args }: Queries[string]): boolean {
  try {
    return client.watchQuery(query, args).localQueryResult() !== undefined;
  } catch {
    return true;
  }
}

const NONE: readonly string[] = [];

/** Follows several queries, each by its key. The same object must stand for the same queries. */
export function useLiveQueries(queries: Queries): Readonly<Record<string, Answer<Query>>> {
  const isResting = useStore(resting);
  const [failed, setFailed] = useState(NONE);
  const followed = useMemo(
    () => (failed === NONE ? queries : Object.fromEntries(Object.entries(queries).filter(([key]) => !failed.includes(key)))),
    [queries, failed],
  );
  const answers = useQueries(followed);
  const all = useStore(wishes);

  const failing = isResting ? Object.keys(followed).filter((key) => answers[key] instanceof Error) : NONE;
  if (failing.length > 0) setFailed([...failed, ...failing]);
  if (!isResting && failed !== NONE) setFailed(NONE);
  useEffect(() => {
    for (const key of failed) if (queries[key]) letGo.add(queries[key]);
  }, [failed, queries]);

  return useMemo(() => {
    const answerOf = (key: string) => (isResting && answers[key] instanceof Error ? undefined : answers[key]);
    const shown = Object.entries(queries).map(([key, { query, args }]) => [key, withWishes(query, args, answerOf(key), all)]);
    return Object.fromEntries(shown);
  }, [queries, answers, all, isResting]);
}

/** What the phone itself has kept of a query without arguments, with what is wished. */
export function useWished<Kept>(query: Query, kept: Kept): Kept {
  const all = useStore(wishes);
  return useMemo(() => withWishes(query, {}, kept, all) as Kept, [query, kept, all]);
}
