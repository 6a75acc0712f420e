/*
 * Turns a scope into a live listing that grows by pages. State holds how many pages of each stream
 * are wanted and which cursors are asked; the cursors make the live queries, whose answers pass
 * through a bridge that fills gaps with earlier pages before the streams are merged into one list
 * without repeats. The answers also feed back: a page that has come may yield the next cursor,
 * which sets state during render and asks again until nothing new comes out.
 */
import { useConvexAuth } from 'convex/react';
import { useState } from 'react';

import { keyOf } from '@/attachments/library-api';
import { useLiveQueries } from '@/foundation/backend/live-query';
import { createKeeper } from '@/foundation/keep-equal';

import type { LibraryItem } from './item';
import { failedListing, type Listing } from './listing';
import { useMemoByInputs } from './memo-by-inputs';
import {
  cursorsToAsk,
  isPage,
  mergeStreams,
  NO_PAGES,
  pagedListOf,
  sameCursors,
  withoutRepeats,
  type Answer,
} from './paging';
import { pageKey, queriesFor, scopeKeyOf, streamArguments, STREAMS, type Cursors, type Scope, type Stream } from './scope';

interface Paging {
  /** The scope that it belongs to. */
  scope: string;
  /** How many pages of each kind are to be shown. */
  wanted: Readonly<Record<Stream, number>>;
  /**
   * One entry for each page asked of a stream, in order. Its position goes into `pageKey`, and the
   * first is null, as no page comes before it.
   */
  cursors: Cursors;
}

const freshPaging = (scope: string): Paging => ({
  scope,
  wanted: { files: 1, documents: 1, pages: 1 },
  cursors: { files: [null], documents: [null], pages: [null] },
});

type Answers = Record<string, Answer<LibraryItem>>;

const pagesOf = (stream: Stream, cursors: Cursors, answers: Answers) =>
  cursors[stream].map((_, index) => answers[pageKey(stream, index)]);

/** What to ask for after these answers. The same cursors when that is nothing new. */
function nextCursors({ wanted, cursors }: Paging, answers: Answers): Cursors {
  // Streams whose cursors stay the same are left out, and with no change at all the very same
  // object comes back. The hook compares by identity, so a fresh copy would set state on every
  // render without end.
  const changed = STREAMS.flatMap((stream) => {
    const wants = cursorsToAsk(wanted[stream], pagesOf(stream, cursors, answers));
    return sameCursors(wants, cursors[stream]) ? [] : [[stream, wants] as const];
  });
  return changed.length > 0 ? { ...cursors, ...Object.fromEntries(changed) } : cursors;
}

/** Follows a list of the library. It stays live, and grows by pages. */
export function useLibraryItems(scope: Scope): Listing {
  const { isAuthenticated } = useConvexAuth();
  const scopeKey = scopeKeyOf(scope);
  const [held, setPaging] = useState(() => freshPaging(scopeKey));
  // Another scope starts afresh within this same render, so that no cursor of the old scope is
  // asked under the new one.
  const paging = held.scope === scopeKey ? held : freshPaging(scopeKey);
  if (paging !== held) setPaging(paging);
  const { wanted, cursors } = paging;

  const queries = useMemoByInputs(() => (isAuthenticated ? queriesFor(scopeKey, cursors) : {}), [isAuthenticated, scopeKey, cursors]);
  const answers = useLiveQueries(queries) as Answers;
  const [bridge] = useState(createBridge);
  const shown = bridge(scopeKey, queries, answers);

  const asked = streamArguments(scopeKey);
  const shownOf = (stream: Stream) => (asked[stream] ? pagesOf(stream, cursors, shown) : []);
  const [keepItems] = useState(() => createKeeper<readonly LibraryItem[]>([]));
  // The inputs are the single pages and not `shown`, since the bridge builds a new object on each
  // call. `lists` keeps the order of `STREAMS`, and `loadMore` relies on that to turn a place back
  // into its stream.
  const { lists, merge, items } = useMemoByInputs(() => {
    const lists = STREAMS.map((stream) => (asked[stream] ? pagedListOf(wanted[stream], shownOf(stream)) : NO_PAGES));
    const merge = mergeStreams<LibraryItem>(lists, keyOf);
    return { lists, merge, items: keepItems(withoutRepeats(merge.items, keyOf)) };
  }, [scopeKey, ...STREAMS.map((stream) => wanted[stream]), ...STREAMS.flatMap(shownOf)]);

  // The page that follows can be asked for as soon as the one before it has come.
  const next = nextCursors(paging, answers);
  if (next !== cursors) setPaging({ ...paging, cursors: next });

  // One failed stream fails the whole listing, even when the others have items.
  const error = lists.find((list) => list.error)?.error;
  if (error) return failedListing(error);
  if (!isAuthenticated || merge.loading) return { state: 'loading' };

  const { holding, more } = merge;
  const loadMore = () => {
    // Each of these streams grows to one page beyond its cursors: with 2 cursors, 3 pages are
    // wanted. As the count doesn't come from `wanted`, calling twice before the next cursor has
    // come asks for no more than calling once.
    const growing = holding.filter((place) => lists[place]!.canLoadMore).map((place) => STREAMS[place]!);
    if (growing.length === 0) return;
    setPaging((now) => {
      // A callback kept from an earlier scope must not grow the present one.
      if (now.scope !== scopeKey) return now;
      const grown = Object.fromEntries(growing.map((stream) => [stream, now.cursors[stream].length + 1]));
      return { ...now, wanted: { ...now.wanted, ...grown } };
    });
  };
  return { state: 'ready', items, more, loadingMore: holding.some((place) => lists[place]!.loadingMore), loadMore, grows: true };
}

/** Shows a page as it was last while its query is asked anew, so that a growing list never falls back. */
function createBridge() {
  let scope = '';
  let pages: Answers = {};
  return (scopeKey: string, queries: object, answers: Answers): Answers => {
    const known = scopeKey === scope ? pages : {};
    // Only a missing answer is bridged; an error goes through. Keys that are no longer asked drop
    // out.
    const shown = Object.fromEntries(Object.keys(queries).map((key) => [key, answers[key] ?? known[key]]));
    scope = scopeKey;
    pages = Object.fromEntries(Object.entries(shown).filter(([, answer]) => isPage(answer)));
    return shown;
  };
}
