import type { OptimisticLocalStore } from 'convex/browser';

import { keyOf, libraryApi } from '@/attachments/library-api';
import { record } from '@/foundation/readers';

import type { ItemChange } from './actions';
import type { LibraryItem } from './item';
import { STREAMS } from './scope';

type Items = readonly LibraryItem[];
type ItemRef = Pick<LibraryItem, 'kind' | 'id'>;

/** Every query that lists things of the library. */
export const LISTS = [...STREAMS.map((stream) => libraryApi[stream]), libraryApi.search];

/** An answer of such a query with what is done to an item, which goes when there is no change. */
export function withChange(answer: unknown, item: ItemRef, change: ItemChange | null, { view, folderId }: Record<string, unknown>): unknown {
  const key = keyOf(item);
  const isIn = (items: unknown): items is Items => Array.isArray(items) && (items as Items).some((other) => keyOf(other) === key);
  const changed = (items: Items) =>
    items.flatMap((other) => {
      if (keyOf(other) !== key) return other;
      const next = { ...other, ...change } as LibraryItem;
      const stays = (view !== 'favorites' || next.favorite) && (folderId === undefined || next.folderId === folderId);
      return change && stays ? next : [];
    });
  const lists = Object.entries(record(answer) ?? {});
  if (!lists.some(([, items]) => isIn(items))) return answer;
  return Object.fromEntries(lists.map(([name, items]) => [name, isIn(items) ? changed(items) : items]));
}

/** Takes an item out of all lists at once. The backend's answer takes the place of that, or takes it back. */
export const showRemoval = (item: ItemRef) => (store: OptimisticLocalStore): void => {
  for (const list of LISTS) {
    for (const { args, value } of store.getAllQueries(list)) store.setQuery(list, args, withChange(value, item, null, args));
  }
};
