import { keyOf } from '@/attachments/library-api';
import { createStore } from '@/foundation/store';

import type { ItemChange } from './actions';
import type { LibraryItem } from './item';

/** What the viewer was opened with. */
export interface OpenRequest {
  /** Of all items that can be paged through, in their order. */
  keys: readonly string[];
  /** As they were then. */
  items: ReadonlyMap<string, LibraryItem>;
  index: number;
  /** The list that it was opened from. */
  listId: string | null;
}

const byKeyOf = (items: readonly LibraryItem[]) => new Map(items.map((item) => [keyOf(item), item]));

export function requestFor(item: LibraryItem, list: readonly LibraryItem[], listId: string | null = null): OpenRequest {
  const key = keyOf(item);
  const isListed = list.some((other) => keyOf(other) === key);
  const items = byKeyOf(isListed ? list : [item]);
  const keys = [...items.keys()];
  return { keys, items, index: Math.max(0, keys.indexOf(key)), listId };
}

interface Live {
  listId: string | null;
  byKey: ReadonlyMap<string, LibraryItem>;
}

const NOTHING: Live = { listId: null, byKey: new Map() };

export type LiveItems = ReturnType<typeof createLiveItems>;

/**
 * The latest state of the items that a viewer pages through. One that leaves its list, as when its star is taken off
 * among the favorites, stays as it was last, with what the person then still does to it.
 */
export function createLiveItems() {
  const store = createStore(NOTHING);
  return {
    get: store.get,
    subscribe: store.subscribe,
    follow: ({ listId, items }: OpenRequest) => store.set({ listId, byKey: items }),
    forget: () => store.set(NOTHING),

    note(listId: string, items: readonly LibraryItem[]): void {
      const { byKey } = store.get();
      if (store.get().listId === listId) store.set({ listId, byKey: new Map([...byKey, ...byKeyOf(items)]) });
    },

    change(item: LibraryItem, change: ItemChange): void {
      const { listId, byKey } = store.get();
      const known = byKey.get(keyOf(item));
      if (known) store.set({ listId, byKey: new Map([...byKey, [keyOf(item), { ...known, ...change } as LibraryItem]]) });
    },
  };
}

export const liveItem = (request: OpenRequest, live: Live, key: string): LibraryItem | undefined =>
  (live.listId === request.listId ? live.byKey.get(key) : undefined) ?? request.items.get(key);
