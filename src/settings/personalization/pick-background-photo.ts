import { deleteCachedCopy } from '@/attachments/cached-copies';
import { IN_A_MOMENT } from '@/foundation/backend/errors';
import { photoPicker } from '@/platform/photo-picker';
import { pictureOpener, type OpenFitted } from '@/platform/picture-maker';

/** As large as a wallpaper is ever shown, in pixels. */
const BACKGROUND_LONG_EDGE = 2560;
const BACKGROUND_QUALITY = 0.85;

export interface PictureFile {
  uri: string;
  /** The media type. */
  type: string;
}

type PickedPhoto =
  | { kind: 'cancelled' }
  | { kind: 'problem'; title: string; message: string }
  | { kind: 'photo'; file: PictureFile };

/**
 * Lets the person choose one of their photos, and gives it no larger than it is needed. `onChosen` is called before it is
 * made smaller, which takes a while with a large one.
 */
export async function pickBackgroundPhoto(onChosen: () => void): Promise<PickedPhoto> {
  let picked;
  try {
    picked = await photoPicker.pick(['images'], 1, BACKGROUND_QUALITY);
  } catch (error) {
    console.warn("Couldn't open the photo picker.", error);
    return { kind: 'problem', title: "Couldn't open your photos", message: IN_A_MOMENT };
  }
  const photo = picked?.[0];
  if (!photo) return { kind: 'cancelled' };
  onChosen();
  try {
    return { kind: 'photo', file: await shrinkForBackground({ uri: photo.uri, type: photo.type ?? 'image/jpeg' }) };
  } catch (error) {
    console.warn("Couldn't prepare the photo.", error);
    return { kind: 'problem', title: "Couldn't read that photo", message: 'Choose a different one.' };
  }
}

/** A build that can't change pictures leaves the file as it is. */
async function shrinkForBackground(file: PictureFile): Promise<PictureFile> {
  const open = pictureOpener();
  if (!open) return file;
  try {
    return { uri: await shrinkPicture(open, file.uri), type: 'image/jpeg' };
  } finally {
    deleteCachedCopy(file.uri);
  }
}

async function shrinkPicture(open: OpenFitted, uri: string): Promise<string> {
  const picture = await open(uri, BACKGROUND_LONG_EDGE);
  try {
    return await picture.save('jpeg', BACKGROUND_QUALITY);
  } finally {
    picture.release();
  }
}
