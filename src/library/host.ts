import { createContext, useContext } from 'react';

import type { LibraryFolder } from './folder';

/** A question for a name. It is answered only with one that is not empty. */
export interface NameRequest {
  title: string;
  placeholder: string;
  initialValue: string;
  confirmLabel: string;
  /** The name has to differ from the first one. */
  mustChange: boolean;
  maxLength: number;
  onSubmit: (name: string) => void;
}

/** What a screen with things of the library gives to all that it shows of them. */
export interface LibraryHost {
  folders: readonly LibraryFolder[];
  actions: {
    renameFolder: (folder: LibraryFolder, name: string) => void;
    /** Asks first. */
    removeFolder: (folder: LibraryFolder) => Promise<boolean>;
  };
  /** Leaves the library for a project. From a menu it waits until that is gone. */
  openProject: (projectId: string, options?: { fromMenu?: boolean }) => void;
  askName: (request: NameRequest) => void;
}

const LibraryHostContext = createContext<LibraryHost | null>(null);

export const LibraryHostProvider = LibraryHostContext;

export function useLibraryHost(): LibraryHost {
  const host = useContext(LibraryHostContext);
  if (!host) throw new Error("useLibraryHost() has to be inside the library's sheet.");
  return host;
}
