import type { OptimisticLocalStore } from 'convex/browser';
import { getFunctionName, type FunctionReference } from 'convex/server';
import { expect, it } from 'vitest';

import type { ItemChange } from './actions';
import type { LibraryItem } from './item';
import { showChange } from './show-change';

const star = { kind: 'file', id: 'a', name: 'a', favorite: true, folderId: 'red' } as LibraryItem;
const other = { ...star, id: 'b', name: 'b' } as LibraryItem;
const lists = { all: { view: 'all' }, favorites: { view: 'favorites' }, red: { view: 'all', folderId: 'red' } };

/** The names in each list once the change is shown. */
function shown(change: ItemChange | null) {
  const answers = new Map<object, unknown>(Object.values(lists).map((args) => [args, { page: [star, other], isDone: true }]));
  const search = { text: 'a' };
  answers.set(search, { files: [star], documents: [], pages: [] });
  const store = {
    getAllQueries: (query: FunctionReference<'query'>) => {
      const name = getFunctionName(query);
      const asked = name.endsWith(':files') ? Object.values(lists) : name.endsWith(':search') ? [search] : [];
      return asked.map((args) => ({ args, value: answers.get(args) }));
    },
    setQuery: (_: unknown, args: object, value: unknown) => void answers.set(args, value),
  };
  showChange(star, change)(store as unknown as OptimisticLocalStore);
  const names = (items: readonly LibraryItem[]) => items.map(({ name }) => name).join();
  const found = answers.get(search) as { files: LibraryItem[] };
  return [...Object.values(lists).map((args) => names((answers.get(args) as { page: LibraryItem[] }).page)), names(found.files)];
}

it.each<[string, ItemChange | null, string[]]>([
  ['renamed', { name: 'new' }, ['new,b', 'new,b', 'new,b', 'new']],
  ['no longer a favorite', { favorite: false }, ['a,b', 'b', 'a,b', 'a']],
  ['moved', { folderId: null }, ['a,b', 'a,b', 'b', 'a']],
  ['deleted', null, ['b', 'b', 'b', '']],
])('shows an item as %s wherever it is listed', (_, change, expected) => expect(shown(change)).toEqual(expected));
