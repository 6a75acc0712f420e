import { bailIfAborted } from '@/foundation/calling-off';
import { oneByOne } from '@/foundation/one-by-one';
import { localFile } from '@/platform/local-file';
import { pictureOpener, type OpenPicture, type PictureFormat } from '@/platform/picture-maker';

import { deleteCachedCopy } from './cached-copies';
import type { PickedFile } from './draft-attachment';

type Picture = Pick<PickedFile, 'uri' | 'name' | 'type' | 'size' | 'width' | 'height'>;

/** What was made smaller already, such as by the photos panel, is not packed a second time. */
const ALREADY_SHRUNK_LONG_EDGE = 2048;
const SENT_LONG_EDGE = 1568;
const SENT_QUALITY = 0.85;
/** Pictures of unknown size are made smaller from here on. */
const LARGE_BYTES = 1024 * 1024;
/** A larger PNG is sent as JPEG. */
const LARGEST_PNG = 2.5 * 1024 * 1024;

const SMALL_COPY_LONG_EDGE = 480;
const SMALL_COPY_QUALITY = 0.72;
const SMALL_COPY_MAX_BYTES = 256 * 1024;

const SHRINKABLE = new Set(['image/jpeg', 'image/png', 'image/webp', 'image/heic', 'image/heif']);

const shrinks = (type: string) => SHRINKABLE.has(type.toLowerCase());

/** An open picture takes tens of megabytes, so no two are open at once. */
const inTurn = oneByOne();

export function needsShrinking({ type, size, width, height }: Omit<Picture, 'uri' | 'name'>): boolean {
  if (!shrinks(type)) return false;
  return width && height ? Math.max(width, height) > ALREADY_SHRUNK_LONG_EDGE : size > LARGE_BYTES;
}

export const sentFormatOf = (type: string) => (type.toLowerCase() === 'image/png' ? 'png' : 'jpeg');

export const takesSmallCopy = (type: string) => shrinks(type) || type.toLowerCase() === 'image/gif';

export const smallCopyFormatOf = (type: string) =>
  ['image/jpeg', 'image/heic', 'image/heif'].includes(type.toLowerCase()) ? 'jpeg' : 'webp';

/** The name without its last extension. */
export const bareName = (name: string) => name.replace(/\.[^.]*$/, '').trim();

export const renamedFor = (name: string, format: PictureFormat) =>
  `${bareName(name) || 'Photo'}.${format === 'png' ? 'png' : 'jpg'}`;

/**
 * Opens a picture, scaled down to fit into a square of this side, uses it and gives its memory back. Fails where the
 * build can't change pictures.
 */
export function withPicture<T>(
  uri: string,
  side: number,
  work: (picture: OpenPicture) => Promise<T>,
  signal?: AbortSignal,
): Promise<T> {
  return inTurn(async () => {
    bailIfAborted(signal);
    const open = pictureOpener();
    if (!open) throw new Error('This build can’t change pictures.');
    const picture = await open(uri, side);
    try {
      return await work(picture);
    } finally {
      picture.release();
    }
  });
}

/** A smaller copy for the message; the picture itself when it is small enough, or can't be made smaller. */
export async function shrinkForSending<Sent extends Picture>(picture: Sent, signal?: AbortSignal): Promise<Sent> {
  if (!needsShrinking(picture) || !pictureOpener()) return picture;
  try {
    return await shrinkToSend(picture, signal);
  } catch (error) {
    if (!signal?.aborted) console.warn('Couldn’t make a picture smaller before sending it.', error);
    return picture;
  }
}

const shrinkToSend = <Sent extends Picture>(picture: Sent, signal?: AbortSignal): Promise<Sent> => {
  const shrink = async (open: OpenPicture) => {
    let format: 'png' | 'jpeg' = sentFormatOf(picture.type);
    let uri = await open.save(format, SENT_QUALITY);
    if (format === 'png' && (await sizeOf(uri)) > LARGEST_PNG) {
      deleteCachedCopy(uri);
      format = 'jpeg';
      uri = await open.save(format, SENT_QUALITY);
    }
    const size = await sizeOf(uri);
    if (size === 0) throw new Error('The smaller picture came out empty.');
    const { width, height } = open;
    return { ...picture, uri, name: renamedFor(picture.name, format), size, type: `image/${format}`, width, height };
  };
  return withPicture(picture.uri, SENT_LONG_EDGE, shrink, signal);
};

export interface SmallCopy {
  uri: string;
  type: string;
  /** Of the picture that it was made of. */
  width: number;
  height: number;
}

/** A small copy for the library's lists; nothing when the picture has none. */
export async function smallCopyOf({ uri, type }: Picture, signal?: AbortSignal): Promise<SmallCopy | undefined> {
  if (!takesSmallCopy(type) || !pictureOpener()) return undefined;
  const copy = (open: OpenPicture) => makeSmallCopy(open, smallCopyFormatOf(type));
  try {
    return await withPicture(uri, SMALL_COPY_LONG_EDGE, copy, signal);
  } catch (error) {
    if (!signal?.aborted) console.warn('Couldn’t make a picture’s small copy.', error);
    return undefined;
  }
}

async function makeSmallCopy(open: OpenPicture, wanted: 'jpeg' | 'webp'): Promise<SmallCopy | undefined> {
  const asJpeg = async () => ({ uri: await open.save('jpeg', SMALL_COPY_QUALITY), type: 'image/jpeg' });
  const copy =
    wanted === 'jpeg'
      ? await asJpeg()
      : await open.save('webp', SMALL_COPY_QUALITY).then((uri) => ({ uri, type: 'image/webp' }), asJpeg);
  const size = await sizeOf(copy.uri);
  if (size === 0 || size > SMALL_COPY_MAX_BYTES) {
    deleteCachedCopy(copy.uri);
    return undefined;
  }
  return { ...copy, width: Math.round(open.full.width), height: Math.round(open.full.height) };
}

const sizeOf = (uri: string) => localFile.size(uri).catch(() => 0);
