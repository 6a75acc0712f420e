import { cacheFiles } from './files';

/** The names of the files in a folder of `cacheFiles`. */
export const filesIn = cacheFiles.list;
