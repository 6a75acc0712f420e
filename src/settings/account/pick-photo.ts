import { deleteCachedCopy } from '@/attachments/cached-copies';
import { IN_A_MOMENT } from '@/foundation/backend/errors';
import { photoPicker, type Portrait } from '@/platform/photo-picker';

/** How choosing or taking a profile photo ended. */
export type PhotoPick =
  | { kind: 'cancelled' }
  /** With `settings` the person has to allow something in the phone's settings. */
  | { kind: 'problem'; title: string; message: string; settings: boolean }
  | { kind: 'photo'; photo: { uri: string; dataUrl: string } };

const MAX_BYTES = 5 * 1024 * 1024;

const problem = (title: string, message: string, settings = false): PhotoPick => ({ kind: 'problem', title, message, settings });

/** How many bytes a base-64 text stands for. */
const bytesIn = (base64: string) => (base64.length * 3) / 4 - (/=*$/.exec(base64)?.[0].length ?? 0);

export function photoOf(portrait: Portrait | null): PhotoPick {
  if (!portrait) return { kind: 'cancelled' };
  const { uri, type, base64 } = portrait;
  if (base64 && bytesIn(base64) <= MAX_BYTES) {
    return { kind: 'photo', photo: { uri, dataUrl: `data:${type ?? 'image/jpeg'};base64,${base64}` } };
  }
  deleteCachedCopy(uri);
  if (!base64) return problem("Couldn't read that photo", 'Choose a different one.');
  return problem('That photo is too large', "Choose one that's 5 MB or smaller.");
}

export async function choosePortrait(): Promise<PhotoPick> {
  try {
    return photoOf(await photoPicker.portrait('library'));
  } catch (error) {
    console.warn("Couldn't open the photo picker.", error);
    return problem("Couldn't open your photos", IN_A_MOMENT);
  }
}

export async function takePortrait(): Promise<PhotoPick> {
  try {
    if (await photoPicker.askForCamera()) return photoOf(await photoPicker.portrait('camera'));
    return problem("Korvu can't use the camera", 'Allow the camera for Korvu in Settings.', true);
  } catch (error) {
    console.warn("Couldn't open the camera.", error);
    return problem("The camera isn't available", 'Try again in a moment, or choose a photo instead.');
  }
}
