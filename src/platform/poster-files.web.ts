import type { PosterFiles } from './poster-files';

/** A page has no files: the address holds the picture itself. */
export const posterFiles = {
  clear() {},
  write: (_, png) => `data:image/png;base64,${png}`,
  remove() {},
} satisfies PosterFiles;
