import type { LocalFile } from './local-file';

/** A page has no access to the machine's files. */
export const localFile = {
  exists: () => false,
} satisfies LocalFile;
