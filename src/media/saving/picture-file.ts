import { fromBase64 } from '@/foundation/codecs';
import { pictureFiles } from '@/platform/picture-files';

import { PICTURE_HEAD_BYTES, pictureExtension } from './picture-extension';

export type PictureFile = ReturnType<typeof pictureFiles.scratch>;

/** An address, or what lies there, that is no picture to be saved. */
export class Unsupported extends Error {}

const WRITTEN_OUT = /^data:image\/[\w.+-]+;base64,/;

async function fill(file: PictureFile, url: string): Promise<void> {
  if (url.startsWith('data:')) {
    const [head] = WRITTEN_OUT.exec(url.slice(0, 200)) ?? [];
    if (head === undefined) throw new Unsupported('A "data:" address without a picture.');
    file.write(fromBase64(url.slice(head.length)));
  } else if (url.startsWith('/')) await file.copy(`file://${url}`);
  else if (/^(file|blob):/.test(url)) await file.copy(url);
  else if (/^https?:/i.test(url)) await file.download(url);
  else throw new Unsupported('An address of an unknown kind.');
}

let made = 0;

/**
 * Puts the picture at an address into a file of its real type. Throws `Unsupported` for what is no picture, and then
 * leaves nothing behind.
 */
export async function pictureFile(url: string): Promise<PictureFile> {
  made += 1;
  const file = pictureFiles.scratch(`korvu-${Date.now().toString(36)}-${made}`);
  try {
    await fill(file, url);
    const extension = pictureExtension(await file.head(PICTURE_HEAD_BYTES));
    const isTaken = extension !== 'svg' || pictureFiles.takesDrawings;
    if (!extension || !isTaken) throw new Unsupported('No picture of a known type.');
    file.setExtension(extension);
    return file;
  } catch (error) {
    file.remove();
    throw error;
  }
}
