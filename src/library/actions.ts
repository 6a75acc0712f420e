import type { OptimisticLocalStore } from 'convex/browser';
import type { ConvexReactClient } from 'convex/react';

import { onePress } from '@/app-state/one-press';
import { libraryApi, refOf } from '@/attachments/library-api';
import { agreesTo } from '@/controls/agrees-to';
import { IN_A_MOMENT } from '@/foundation/backend/errors';
import { text } from '@/foundation/readers';
import { tellFailure } from '@/foundation/tell-failure';

import type { LibraryFolder } from './folder';
import type { LibraryItem } from './item';
import { renamed } from './renamed';
import { copyLink, shareLink, stopSharing } from './share-item';
import { showChange } from './show-change';

/** What an action has changed of an item. */
export type ItemChange = Partial<Pick<LibraryItem, 'name' | 'favorite' | 'folderId'>> & { shareId?: null };

export type LibraryActions = ReturnType<typeof createLibraryActions>;

/** What can be done with things of the library. Each says by itself what goes wrong. `changed` hears of what went well. */
export function createLibraryActions(client: ConvexReactClient, changed: (item: LibraryItem, change: ItemChange) => void) {
  /** True when the call went well. */
  async function settled(title: string, call: Promise<unknown>): Promise<boolean> {
    try {
      await call;
      return true;
    } catch (error) {
      tellFailure(title, error, IN_A_MOMENT);
      return false;
    }
  }

  type Call = (options: { optimisticUpdate: (store: OptimisticLocalStore) => void }) => Promise<unknown>;

  async function apply(title: string, call: Call, item: LibraryItem, change: ItemChange): Promise<void> {
    if (await settled(title, call({ optimisticUpdate: showChange(item, change) }))) changed(item, change);
  }

  return {
    setFavorite(item: LibraryItem, favorite: boolean): void {
      const title = favorite ? 'Couldn’t add to favorites' : 'Couldn’t remove from favorites';
      const args = { items: [refOf(item)], favorite };
      void apply(title, (shown) => client.mutation(libraryApi.favorite, args, shown), item, { favorite });
    },

    /** Null takes it out of its folder. */
    moveTo(item: LibraryItem, folderId: string | null): void {
      const args = { items: [refOf(item)], folderId };
      void apply('Couldn’t move it', (shown) => client.mutation(libraryApi.move, args, shown), item, { folderId });
    },

    rename(item: LibraryItem, typed: string): void {
      const name = renamed(item, typed);
      const args = { item: refOf(item), name };
      void apply('Couldn’t rename it', (shown) => client.mutation(libraryApi.rename, args, shown), item, { name });
    },

    /** Asks first. True when the item is gone. */
    async remove(item: LibraryItem): Promise<boolean> {
      if (!(await agreesTo('Delete', `Delete “${item.name}”?`, 'This can’t be undone.'))) return false;
      const gone = { optimisticUpdate: showChange(item, null) };
      const removal = onePress(client, { name: `delete ${item.id}` }, () =>
        client.mutation(libraryApi.remove, { items: [refOf(item)] }, gone),
      );
      return settled('Couldn’t delete it', removal);
    },

    /** Gives the new folder's id, or null when none could be made. */
    async createFolder(name: string): Promise<string | null> {
      try {
        const press = { name: `new folder ${name}`, says: 'Making the folder…' };
        return text(await onePress(client, press, () => client.mutation(libraryApi.createFolder, { name }))) ?? null;
      } catch (error) {
        tellFailure('Couldn’t make the folder', error, IN_A_MOMENT);
        return null;
      }
    },

    renameFolder({ id }: LibraryFolder, name: string): void {
      void settled('Couldn’t rename the folder', client.mutation(libraryApi.renameFolder, { folderId: id, name }));
    },

    /** Asks first. True when the folder is gone. */
    async removeFolder({ id, name }: LibraryFolder): Promise<boolean> {
      if (!(await agreesTo('Delete folder', `Delete “${name}”?`, 'What’s in it stays in your library.'))) return false;
      const removal = onePress(client, { name: `delete folder ${id}`, says: 'Deleting the folder…' }, () =>
        client.mutation(libraryApi.removeFolder, { folderId: id }),
      );
      return settled('Couldn’t delete the folder', removal);
    },

    copyLink: (item: LibraryItem) => copyLink(client, item),
    shareLink: (item: LibraryItem) => shareLink(client, item),

    async stopSharing(item: LibraryItem): Promise<void> {
      if (await stopSharing(client, item)) changed(item, { shareId: null });
    },
  };
}
