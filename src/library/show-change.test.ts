import { expect, it } from 'vitest';

import type { ItemChange } from './actions';
import type { LibraryItem } from './item';
import { withChange } from './show-change';

const star = { kind: 'file', id: 'a', name: 'a', favorite: true, folderId: 'red' } as LibraryItem;
const other = { ...star, id: 'b', name: 'b' } as LibraryItem;
const page = { page: [star, other], isDone: true };
const found = { files: [star], documents: [], pages: [] };
const LISTS: [answer: object, asked: Record<string, unknown>][] = [
  [page, { view: 'all' }],
  [page, { view: 'favorites' }],
  [page, { view: 'all', folderId: 'red' }],
  [found, { text: 'a' }],
];

it.each<[string, ItemChange | null, string[]]>([
  ['renamed', { name: 'new' }, ['new,b', 'new,b', 'new,b', 'new']],
  ['no longer a favorite', { favorite: false }, ['a,b', 'b', 'a,b', 'a']],
  ['moved', { folderId: null }, ['a,b', 'a,b', 'b', 'a']],
  ['deleted', null, ['b', 'b', 'b', '']],
])('shows an item as %s wherever it is listed', (_, change, expected) => {
  const shown = LISTS.map(([answer, asked]) => withChange(answer, star, change, asked) as { page?: LibraryItem[]; files?: LibraryItem[] });
  expect(shown.map(({ page: listed, files }) => (listed ?? files)!.map(({ name }) => name).join())).toEqual(expected);
});
