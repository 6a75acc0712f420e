import { pictureSize } from './page/picture-size';
import type { OpenFitted, pictureOpener as phone } from './picture-maker';

/** A browser decodes, scales and packs beside the page, as long as no drawing is asked for in between. */
const openFitted: OpenFitted = async (uri, side) => {
  const full = await pictureSize(uri);
  if (!full.width || !full.height) throw new Error('This browser can’t open the picture.');
  const isLarge = Math.max(full.width, full.height) > side;
  const fitted = full.width >= full.height ? { resizeWidth: side } : { resizeHeight: side };
  const blob = await (await fetch(uri)).blob();
  const bitmap = await createImageBitmap(blob, isLarge ? { ...fitted, resizeQuality: 'high' } : {});

  const canvas = document.createElement('canvas');
  canvas.width = bitmap.width;
  canvas.height = bitmap.height;
  canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(bitmap);

  return {
    full,
    width: canvas.width,
    height: canvas.height,
    async save(format, quality) {
      const type = `image/${format}`;
      const packed = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, type, quality));
      // A browser packs what it can't write as PNG.
      if (packed?.type !== type) throw new Error(`This browser can't write ${type}.`);
      return URL.createObjectURL(packed);
    },
    release() {
      canvas.width = 0;
    },
  };
};

export const pictureOpener = (() => openFitted) satisfies typeof phone;
