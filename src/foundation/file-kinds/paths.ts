export const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1);

export const folderOf = (path: string) => path.slice(0, Math.max(0, path.lastIndexOf('/')));

/**
 * Lower-cased. A name that only begins with a dot has no extension, and the dot of a folder, as in "v1.2/run", begins
 * none.
 */
export function extensionOf(path: string): string {
  const dot = path.lastIndexOf('.');
  const extension = dot > 0 ? path.slice(dot + 1).trim().toLowerCase() : '';
  return extension.includes('/') ? '' : extension;
}
