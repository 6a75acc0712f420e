import type { ConvexReactClient } from 'convex/react';

import { onePress } from '@/app-state/one-press';
import { libraryApi, refOf } from '@/attachments/library-api';
import { agreesTo } from '@/controls/agrees-to';
import { IN_A_MOMENT } from '@/foundation/backend/errors';
import { text } from '@/foundation/readers';
import { tellFailure } from '@/foundation/tell-failure';
import { projectsApi } from '@/thread-data/projects';

import type { LibraryFolder } from './folder';
import type { LibraryItem } from './item';
import { wishFavorite, wishFolder, wishFolderName, wishName } from './item-wishes';
import { renamed } from './renamed';
import { copyLink, shareLink, stopSharing } from './share-item';
import { showRemoval } from './show-change';

/** What an action changes of an item. */
export type ItemChange = Partial<Pick<LibraryItem, 'name' | 'favorite' | 'folderId'>> & { shareId?: null };

export type LibraryActions = ReturnType<typeof createLibraryActions>;

/** What can be done with things of the library. Each says by itself what goes wrong. `changed` hears of all that shows. */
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

  /** It shows at once, and goes back when the backend refuses. */
  async function wished(title: string, granted: Promise<unknown>, item: LibraryItem, change: ItemChange): Promise<void> {
    changed(item, change);
    const fields = Object.keys(change) as (keyof LibraryItem)[];
    if (!(await settled(title, granted))) changed(item, Object.fromEntries(fields.map((field) => [field, item[field]])));
  }

  return {
    setFavorite(item: LibraryItem, favorite: boolean): void {
      const title = favorite ? 'Couldn’t add to favorites' : 'Couldn’t remove from favorites';
      void wished(title, wishFavorite(client, item, favorite), item, { favorite });
    },

    /** Null takes it out of its folder. */
    moveTo: (item: LibraryItem, folderId: string | null) => void wished('Couldn’t move it', wishFolder(client, item, folderId), item, { folderId }),

    rename(item: LibraryItem, typed: string): void {
      const name = renamed(item, typed);
      void wished('Couldn’t rename it', wishName(client, item, name), item, { name });
    },

    /** Asks first. True when the item is gone. */
    async remove(item: LibraryItem): Promise<boolean> {
      if (!(await agreesTo('Delete', `Delete “${item.name}”?`, 'This can’t be undone.'))) return false;
      const gone = { optimisticUpdate: showRemoval(item) };
      const removal = onePress({ name: `delete ${item.id}` }, () =>
        client.mutation(libraryApi.remove, { items: [refOf(item)] }, gone),
      );
      return settled('Couldn’t delete it', removal);
    },

    /** Gives the new folder's id, or null when none could be made. */
    async createFolder(name: string): Promise<string | null> {
      try {
        const press = { name: `new folder ${name}`, says: 'Making the folder…' };
        return text(await onePress(press, () => client.mutation(libraryApi.createFolder, { name }))) ?? null;
      } catch (error) {
        tellFailure('Couldn’t make the folder', error, IN_A_MOMENT);
        return null;
      }
    },

    /** Gives the folder of a project, which is made for it, or null when it could not be. */
    async projectFolder(projectId: string): Promise<string | null> {
      try {
        const press = { name: `folder of project ${projectId}`, says: 'Making the folder…' };
        await onePress(press, () => client.mutation(projectsApi.ensureFolder, { projectId }));
        const project = await client.query(projectsApi.get, { projectId });
        if (!project?.libraryFolderId) throw new Error('The project has no folder');
        return project.libraryFolderId;
      } catch (error) {
        tellFailure('Couldn’t move it', error, IN_A_MOMENT);
        return null;
      }
    },

    renameFolder({ id }: LibraryFolder, name: string): void {
      void settled('Couldn’t rename the folder', wishFolderName(client, { folderId: id, name }));
    },

    /** Asks first. True when the folder is gone. */
    async removeFolder({ id, name }: LibraryFolder): Promise<boolean> {
      if (!(await agreesTo('Delete folder', `Delete “${name}”?`, 'What’s in it stays in your library.'))) return false;
      const removal = onePress({ name: `delete folder ${id}`, says: 'Deleting the folder…' }, () =>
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
