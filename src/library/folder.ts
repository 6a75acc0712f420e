/** A folder of the library. One that belongs to a project holds that project's files. */
export interface LibraryFolder {
  id: string;
  name: string;
  projectId?: string | null;
}

/** Stands beside the name of a project's folder. */
export const PROJECT_LABEL = 'Project';

export const projectOf = ({ projectId }: LibraryFolder): string | null => projectId || null;

/** The name of a folder's symbol. */
export const folderSymbol = (folder: LibraryFolder): string => (projectOf(folder) ? 'folder.fill' : 'folder');
