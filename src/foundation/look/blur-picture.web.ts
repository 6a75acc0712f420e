/*
 * Fetches a picture, scales it to `maxWidth`, draws it on an offscreen canvas and hands the pixels
 * to `encodeBlurhash`. The width and height returned are those of the scaled bitmap.
 */
import { Asset } from 'expo-asset';

import type { blurPicture as onPhone } from './blur-picture';
import { encodeBlurhash } from './encode-blurhash';

/** The image library makes no BlurHash in a browser, so the picture's pixels are read from a canvas. */
export const blurPicture = (async (source, { maxWidth, across, down }) => {
  const address = typeof source === 'string' ? source : Asset.fromModule(source).uri;
  const response = await fetch(address);
  // `fetch` resolves on an error status too, so without this an error page would go on to be
  // decoded as a picture.
  if (!response.ok) throw new Error(`The picture's address answered with status ${response.status}.`);
  const picture = await createImageBitmap(await response.blob(), { resizeWidth: maxWidth, resizeQuality: 'high' });
  try {
    const { width, height } = picture;
    const canvas = new OffscreenCanvas(width, height).getContext('2d');
    canvas?.drawImage(picture, 0, 0);
    const pixels = canvas?.getImageData(0, 0, width, height);
    return { width, height, blurhash: pixels ? encodeBlurhash(pixels, across, down) : null };
  } finally {
    picture.close();
  }
}) satisfies typeof onPhone;
