import { pictureFiles } from '@/platform/picture-files';

import { pictureFile, Unsupported, type PictureFile } from './picture-file';

/** What became of a save. `refused`: the person doesn't let the app add to their photos. */
export type SaveResult = 'saved' | 'refused' | 'unsupported' | 'failed';

export const CAN_SAVE_IMAGES = pictureFiles.canSave;

/** Adds a file to the person's photos, and asks them first where the system wants that. */
async function saveToPhotos(file: PictureFile): Promise<'saved' | 'refused'> {
  if (!(await pictureFiles.mayAdd())) return 'refused';
  await pictureFiles.add(file);
  return 'saved';
}

/** Saves the picture at an address. Never throws. */
export async function saveImage(url: string): Promise<SaveResult> {
  if (!CAN_SAVE_IMAGES) return 'failed';
  let file: PictureFile | undefined;
  try {
    file = await pictureFile(url);
    return await saveToPhotos(file);
  } catch (error) {
    if (error instanceof Unsupported) return 'unsupported';
    console.warn("Couldn't save the image.", error);
    return 'failed';
  } finally {
    file?.remove();
  }
}
