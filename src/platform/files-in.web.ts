import type * as phone from './files-in';

/** The one of `files.web.ts`. */
const PREFIX = 'korvu.file.';

export const filesIn = ((folder) => {
  const start = `${PREFIX}${folder}/`;
  return Object.keys(localStorage).flatMap((key) => (key.startsWith(start) ? key.slice(start.length) : []));
}) satisfies typeof phone.filesIn;
