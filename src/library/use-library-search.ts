/*
 * Runs the search for a trimmed text as a live query and turns its answer into a listing that
 * doesn't grow. The latest results are held in state, so that they bridge the wait for the next
 * text's answer.
 */
import { useMemo, useState } from 'react';

import { keyOf, libraryApi } from '@/attachments/library-api';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { record } from '@/foundation/readers';

import type { LibraryItem } from './item';
import { failedListing, type Listing } from './listing';
import { withoutRepeats } from './paging';

const NOTHING: readonly LibraryItem[] = [];

const found = (items: readonly LibraryItem[]): Listing => ({
  state: 'ready',
  items,
  more: false,
  loadingMore: false,
  loadMore: () => {},
  grows: false,
});

function itemsIn(answer: unknown): readonly LibraryItem[] {
  const { files = [], documents = [], pages = [] } = record(answer) as Record<string, LibraryItem[]>;
  return withoutRepeats([...files, ...documents, ...pages], keyOf);
}

/** What a text finds in the library. While one types on, the last results stay. */
export function useLibrarySearch(text: string): Listing {
  const wanted = text.trim();
  const answer = useLiveQuery(libraryApi.search, wanted ? { text: wanted } : null);
  const hasAnswer = wanted !== '' && record(answer) !== null && !(answer instanceof Error);
  // Without the memo each render would make a new array, which would differ from `last` and set
  // state again without end.
  const items = useMemo(() => (hasAnswer ? itemsIn(answer) : null), [answer, hasAnswer]);

  const [last, setLast] = useState(items);
  // An empty text also clears the held results, so that the next search starts from loading and
  // not from old finds.
  const next = wanted === '' ? null : (items ?? last);
  if (next !== last) setLast(next);

  if (wanted === '') return found(NOTHING);
  // An error is shown in place of the held results, which stay in state for the next text.
  if (answer instanceof Error) return failedListing(answer);
  return next ? found(next) : { state: 'loading' };
}
