/*
 * Lets the library change an item's name, favorite mark or folder, or a folder's name, through
 * wishes. A wish couples the mutation that is sent with how the new value is read from, and
 * written into, a query's answer. The three item wishes differ in field, failure text and
 * mutation, so ofItem builds them; a folder's name is looked up in a plain list of folders and has
 * its own wish.
 */
import type { ConvexReactClient } from 'convex/react';

import { keyOf, libraryApi, refOf } from '@/attachments/library-api';
import { createWish } from '@/foundation/backend/wishes';
import { record } from '@/foundation/readers';

import type { LibraryFolder } from './folder';
import type { LibraryItem } from './item';
import { LISTS, withChange } from './show-change';

type Field = 'name' | 'favorite' | 'folderId';
/**
 * Kind and id find the item, the name serves the search, and the three fields tell the value
 * before the change.
 */
type Known = Pick<LibraryItem, 'kind' | 'id' | Field>;

/** A wish for one field of a thing. */
function ofItem<F extends Field>(
  field: F,
  failed: string,
  send: (client: ConvexReactClient, item: ReturnType<typeof refOf>, value: LibraryItem[F]) => Promise<unknown>,
) {
  type Args = { item: Known; value: LibraryItem[F] };
  const show = (answer: unknown, { item, value }: Args, asked: Record<string, unknown> = {}) => withChange(answer, item, { [field]: value }, asked);
  const wish = createWish<Args>({
    name: `library ${field}`,
    failed,
    send: (client, { item, value }) => send(client, refOf(item), value),
    about: ({ item }) => keyOf(item),
    // The backend tells of no single thing, but finds it by its name.
    query: libraryApi.search,
    // For a rename this is the old name, as the new one travels in `value`.
    of: ({ item }) => ({ text: item.name }),
    // Answers are grouped by kind: a 'page' is looked up under `pages`. Undefined when the group
    // or the item isn't there.
    read: (answer, { item }) => (record(answer)?.[`${item.kind}s`] as Known[] | undefined)?.find(({ id }) => id === item.id)?.[field],
    show: (answer, args) => show(answer, args),
    was: ({ item }) => item[field],
    elsewhere: LISTS.map((query) => ({ query, show })),
  });
  return (client: ConvexReactClient, { kind, id, name, favorite, folderId }: LibraryItem, value: LibraryItem[F]) =>
    wish(client, { item: { kind, id, name, favorite, folderId }, value });
}

export const wishFavorite = ofItem('favorite', 'Couldn’t change your favorites', (client, item, favorite) =>
  client.mutation(libraryApi.favorite, { items: [item], favorite }),
);

/** Null takes it out of its folder. */
export const wishFolder = ofItem('folderId', 'Couldn’t move it', (client, item, folderId) =>
  client.mutation(libraryApi.move, { items: [item], folderId }),
);

/**
 * Rename takes one `item`, where the two above take a list.
 */
export const wishName = ofItem('name', 'Couldn’t rename it', (client, item, name) => client.mutation(libraryApi.rename, { item, name }));

export const wishFolderName = createWish<{ folderId: string; name: string }, readonly LibraryFolder[]>({
  name: 'library folder',
  failed: 'Couldn’t rename the folder',
  send: (client, args) => client.mutation(libraryApi.renameFolder, args),
  about: ({ folderId }) => folderId,
  query: libraryApi.folders,
  read: (folders, { folderId }) => folders.find(({ id }) => id === folderId)?.name,
  show: (folders, { folderId, name }) => folders.map((folder) => (folder.id === folderId ? { ...folder, name } : folder)),
});
