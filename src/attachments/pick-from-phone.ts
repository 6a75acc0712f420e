import { extensionOf } from '@/foundation/file-kinds/paths';
import { createBoolPref, personal } from '@/foundation/prefs';
import { pickAnyFiles } from '@/platform/file-picker';
import { localFile } from '@/platform/local-file';
import { photoPicker, type PickedMedia } from '@/platform/photo-picker';

import type { PickedFile } from './draft-attachment';
import { isVideoType } from './file-types';
import type { Notice } from './notice';
import { bareName } from './shrink-pictures';

export type PickOutcome =
  | { kind: 'files'; files: PickedFile[] }
  | { kind: 'problem'; notice: Notice }
  | { kind: 'cancelled' };

/** What the system's photo picker offers. */
const PICKER_MEDIA_TYPES: Parameters<typeof photoPicker.pick>[0] = ['images', 'videos'];
const MOST_AT_ONCE = 10;
const QUALITY = 0.8;

export const pickPhotos = () =>
  outcomeOf(
    async () => {
      const picked = await photoPicker.pick(PICKER_MEDIA_TYPES, MOST_AT_ONCE, QUALITY);
      return picked && Promise.all(picked.map(fileOfMedia));
    },
    'Couldn’t open the photo picker.',
    'Couldn’t open your photos. Try again?',
  );

/** A photo is being taken for a message. It stays true when the system ends the app behind the camera. */
const isAtCamera = personal(createBoolPref('at-camera', false));

export const takePhoto = () =>
  outcomeOf(
    async () => {
      if (!(await photoPicker.askForCamera())) {
        return { message: 'Korvu can’t use the camera. Allow it in Settings.', action: 'settings' };
      }
      isAtCamera.set(true);
      const taken = await photoPicker.photograph(QUALITY).finally(() => isAtCamera.set(false));
      return taken && Promise.all(taken.map(fileOfMedia));
    },
    'Couldn’t open the camera.',
    'The camera isn’t available right now.',
  );

/** The photo that a former run of the app was ended for. It comes once. */
export async function photoLeftBehind(): Promise<PickedFile[]> {
  if (!isAtCamera.get()) return [];
  isAtCamera.set(false);
  const taken = await photoPicker.leftBehind().catch((error: unknown) => void console.warn('Couldn’t read a photo that was left behind.', error));
  return Promise.all((taken ?? []).map(fileOfMedia));
}

export const pickFiles = () =>
  outcomeOf(
    async () => {
      const picked = await pickAnyFiles();
      const fileOf = async ({ uri, name, size, type }: NonNullable<typeof picked>[number]): Promise<PickedFile> => ({
        uri,
        name: name || 'File',
        size: size ?? (await sizeOnDisk(uri)),
        type: type ?? '',
      });
      return picked && Promise.all(picked.map(fileOf));
    },
    'Couldn’t open the file picker.',
    'Couldn’t open your files. Try again?',
  );

async function outcomeOf(
  pick: () => Promise<PickedFile[] | Notice | null>,
  logged: string,
  message: string,
): Promise<PickOutcome> {
  try {
    const picked = await pick();
    if (!picked) return { kind: 'cancelled' };
    return Array.isArray(picked) ? { kind: 'files', files: picked } : { kind: 'problem', notice: picked };
  } catch (error) {
    console.warn(logged, error);
    return { kind: 'problem', notice: { message } };
  }
}

/** Nothing where it can't be told: the rules then refuse a video, and let anything else pass. */
const sizeOnDisk = (uri: string) => localFile.size(uri).catch(() => 0);

export const fileOfMedia = (media: PickedMedia, index: number): Promise<PickedFile> =>
  media.isVideo || isVideoType(media.type ?? '') ? videoOf(media, index) : pictureOf(media, index);

async function videoOf({ uri, name, size, type, durationMs, thumbnail }: PickedMedia, index: number): Promise<PickedFile> {
  const isQuickTime = extensionOf(uri) === 'mov' || type === 'video/quicktime';
  return {
    uri,
    name: name ?? `Video ${index + 1}.${isQuickTime ? 'mov' : 'mp4'}`,
    // A picker may tell the size of the original, though it has made a smaller copy.
    size: (await sizeOnDisk(uri)) || (size ?? 0),
    type: type ?? (isQuickTime ? 'video/quicktime' : 'video/mp4'),
    ...(durationMs && { durationMs }),
    ...(thumbnail && { preview: thumbnail }),
  };
}

const PICTURE_EXTENSIONS = new Map([
  ['image/png', 'png'],
  ['image/gif', 'gif'],
  ['image/webp', 'webp'],
  ['image/heic', 'heic'],
]);

async function pictureOf({ uri, name, size, type, width, height }: PickedMedia, index: number): Promise<PickedFile> {
  const named = type ?? 'image/jpeg';
  return {
    uri,
    name: `${bareName(name ?? '') || `Photo ${index + 1}`}.${PICTURE_EXTENSIONS.get(named) ?? 'jpg'}`,
    size: size ?? (await sizeOnDisk(uri)),
    type: named,
    ...(width > 0 && height > 0 && { width, height }),
  };
}
