interface SavedFile {
  url: string;
  name: string;
}

/** Saves what lies at an address under a name of its own. Null where the system's browser sees to downloads. */
export const saveFile: ((file: SavedFile) => Promise<void>) | null = null;
