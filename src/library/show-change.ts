import type { OptimisticLocalStore } from 'convex/browser';

import { keyOf, libraryApi } from '@/attachments/library-api';
import { record } from '@/foundation/readers';

import type { ItemChange } from './actions';
import type { LibraryItem } from './item';
import { STREAMS } from './scope';

type Items = readonly LibraryItem[];

/**
 * Shows in all lists at once what is being done to an item, which goes when there is no change. The backend's answer
 * takes the place of that, or takes it back.
 */
export const showChange = (item: LibraryItem, change: ItemChange | null) => (store: OptimisticLocalStore): void => {
  const key = keyOf(item);
  const isIn = (items: unknown): items is Items => Array.isArray(items) && (items as Items).some((other) => keyOf(other) === key);
  const changed = (items: Items, { view, folderId }: Record<string, unknown> = {}) =>
    items.flatMap((other) => {
      if (keyOf(other) !== key) return other;
      const next = { ...other, ...change } as LibraryItem;
      const stays = (view !== 'favorites' || next.favorite) && (folderId === undefined || next.folderId === folderId);
      return change && stays ? next : [];
    });

  for (const stream of STREAMS) {
    for (const { args, value } of store.getAllQueries(libraryApi[stream])) {
      const page = record(value)?.page;
      if (isIn(page)) store.setQuery(libraryApi[stream], args, { ...record(value), page: changed(page, args) });
    }
  }
  for (const { args, value } of store.getAllQueries(libraryApi.search)) {
    const found = Object.entries(record(value) ?? {});
    if (found.some(([, items]) => isIn(items))) {
      const next = found.map(([kind, items]) => [kind, isIn(items) ? changed(items) : items]);
      store.setQuery(libraryApi.search, args, Object.fromEntries(next));
    }
  }
};
