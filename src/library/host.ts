import { createContext, useContext } from 'react';

import type { NameRequest } from '@/controls/name-prompt';
import type { Folder } from '@/thread-data/folders';

import type { LibraryActions } from './actions';
import type { LibraryFolder } from './folder';
import type { LibraryItem } from './item';

/** A system's menu has to be gone before a screen can go. */
export interface LeaveOptions {
  fromMenu?: boolean;
}

/** What a screen with things of the library gives to all that it shows of them. */
export interface LibraryHost {
  /** The person chooses what to attach to a message. */
  picking: boolean;
  folders: readonly LibraryFolder[];
  /** The projects that have no folder yet. One of them gets it with its first file. */
  emptyProjects: readonly Folder[];
  /** The titles of the person's threads by id. A thread without one is gone. */
  threadTitles: ReadonlyMap<string, string>;
  /** The midnight that today began with. */
  today: number;
  actions: LibraryActions;
  /** Shows an item, and beside it the others of its list. */
  open: (item: LibraryItem, list: readonly LibraryItem[], listId?: string) => void;
  /** Each list says what it holds, so that an open item is shown as it is now. */
  noteItems: (listId: string, items: readonly LibraryItem[]) => void;
  /** These leave the library. */
  openChat: (threadId: string, options?: LeaveOptions) => void;
  openProject: (projectId: string, options?: LeaveOptions) => void;
  askAbout: (item: LibraryItem, options?: LeaveOptions) => void;
  /** Adds an item to the message that is being written. */
  attach: (item: LibraryItem) => void;
  /** The keys of those that were added. */
  attached: ReadonlySet<string>;
  askName: (request: NameRequest) => void;
  /** Asks for a name. Gives the new folder's id, or null when none could be made. */
  newFolder: () => Promise<string | null>;
}

const LibraryHostContext = createContext<LibraryHost | null>(null);

export const LibraryHostProvider = LibraryHostContext;

export function useLibraryHost(): LibraryHost {
  const host = useContext(LibraryHostContext);
  if (!host) throw new Error("useLibraryHost() has to be inside the library's sheet.");
  return host;
}

export const newFolderBy = (askName: LibraryHost['askName'], { createFolder }: Pick<LibraryActions, 'createFolder'>) =>
  new Promise<string | null>((settle) =>
    askName({
      title: 'New folder',
      placeholder: 'Folder name',
      initialValue: '',
      confirmLabel: 'Create',
      mustChange: false,
      maxLength: 80,
      onSubmit: (name) => settle(createFolder(name)),
    }),
  );
