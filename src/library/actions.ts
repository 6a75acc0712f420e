import type { OptimisticLocalStore } from 'convex/browser';
import type { ConvexReactClient } from 'convex/react';

import { libraryApi, refOf } from '@/attachments/library-api';
import { caution } from '@/foundation/haptics';
import { text } from '@/foundation/readers';
import { showAlert } from '@/platform/alert';

import type { LibraryFolder } from './folder';
import type { LibraryItem } from './item';
import { copyLink, shareLink, stopSharing } from './share-item';
import { showChange } from './show-change';
import { tellFailure } from './tell-failure';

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
      tellFailure(title, error);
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

    rename(item: LibraryItem, name: string): void {
      const args = { item: refOf(item), name };
      void apply('Couldn’t rename it', (shown) => client.mutation(libraryApi.rename, args, shown), item, { name });
    },

    /** Asks first. True when the item is gone. */
    async remove(item: LibraryItem): Promise<boolean> {
      if (!(await isSure(item.name, 'This can’t be undone.', 'Delete'))) return false;
      const gone = { optimisticUpdate: showChange(item, null) };
      return settled('Couldn’t delete it', client.mutation(libraryApi.remove, { items: [refOf(item)] }, gone));
    },

    /** Gives the new folder's id, or null when none could be made. */
    async createFolder(name: string): Promise<string | null> {
      try {
        return text(await client.mutation(libraryApi.createFolder, { name })) ?? null;
      } catch (error) {
        tellFailure('Couldn’t make the folder', error);
        return null;
      }
    },

    renameFolder({ id }: LibraryFolder, name: string): void {
      void settled('Couldn’t rename the folder', client.mutation(libraryApi.renameFolder, { folderId: id, name }));
    },

    /** Asks first. True when the folder is gone. */
    async removeFolder({ id, name }: LibraryFolder): Promise<boolean> {
      if (!(await isSure(name, 'What’s in it stays in your library.', 'Delete folder'))) return false;
      return settled('Couldn’t delete the folder', client.mutation(libraryApi.removeFolder, { folderId: id }));
    },

    copyLink: (item: LibraryItem) => copyLink(client, item),
    shareLink: (item: LibraryItem) => shareLink(client, item),

    async stopSharing(item: LibraryItem): Promise<void> {
      if (await stopSharing(client, item)) changed(item, { shareId: null });
    },
  };
}

function isSure(name: string, message: string, confirm: string): Promise<boolean> {
  caution();
  return new Promise((answer) => {
    const buttons = [
      { text: 'Cancel', style: 'cancel' as const, onPress: () => answer(false) },
      { text: confirm, style: 'destructive' as const, onPress: () => answer(true) },
    ];
    showAlert(`Delete “${name}”?`, message, buttons, { cancelable: true, onDismiss: () => answer(false) });
  });
}
