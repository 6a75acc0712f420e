import { localFile } from '@/platform/local-file';

/** Deletes a copy that a picker, the camera or this app made. The person's own files are never touched. */
export function deleteCachedCopy(uri: string | undefined): void {
  if (!uri) return;
  try {
    if (localFile.isCopy(uri)) localFile.remove(uri);
  } catch (error) {
    console.warn("Couldn’t delete a picked file's copy.", error);
  }
}
