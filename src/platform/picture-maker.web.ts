import type { OpenFitted, pictureOpener as phone } from './picture-maker';

/** Decoding, scaling and packing all run beside the page, which stays at hand. */
const openFitted: OpenFitted = async (uri, side) => {
  const original = await createImageBitmap(await (await fetch(uri)).blob());
  const full = { width: original.width, height: original.height };
  const scale = Math.min(1, side / Math.max(full.width, full.height));
  const width = Math.max(1, Math.round(full.width * scale));
  const height = Math.max(1, Math.round(full.height * scale));

  const canvas = new OffscreenCanvas(width, height);
  const pen = canvas.getContext('2d');
  if (!pen) throw new Error('The browser has no canvas left.');
  pen.imageSmoothingQuality = 'high';
  pen.drawImage(original, 0, 0, width, height);
  original.close();

  return {
    full,
    width,
    height,
    async save(format, quality) {
      const type = `image/${format}`;
      const blob = await canvas.convertToBlob({ type, quality });
      // A browser packs what it can't write as PNG.
      if (blob.type !== type) throw new Error(`This browser can't write ${type}.`);
      return URL.createObjectURL(blob);
    },
    release() {
      canvas.width = 0;
    },
  };
};

export const pictureOpener = (() => openFitted) satisfies typeof phone;
