import { requireOptionalNativeModule } from 'expo';

export type PictureFormat = 'jpeg' | 'png' | 'webp';

/** A picture that lies open in memory, all its pixels: give it back as soon as it is saved. */
export interface OpenPicture {
  /** Of the picture as it is drawn, upright. */
  full: { width: number; height: number };
  /** Of what is saved. */
  width: number;
  height: number;
  /** Puts it into the cache folder and gives its address. Fails where the system can't write the format. */
  save(format: PictureFormat, quality: number): Promise<string>;
  release(): void;
}

/** Opens a picture, scaled down to fit into a square of this side. A smaller one stays as it is. */
export type OpenFitted = (uri: string, side: number) => Promise<OpenPicture>;

function phoneOpener(): OpenFitted | null {
  if (!requireOptionalNativeModule('ExpoImageManipulator')) return null;
  const { ImageManipulator, SaveFormat } = require('expo-image-manipulator') as typeof import('expo-image-manipulator');
  const formats = { jpeg: SaveFormat.JPEG, png: SaveFormat.PNG, webp: SaveFormat.WEBP };

  return async (uri, side) => {
    const context = ImageManipulator.manipulate(uri);
    try {
      const full = await context.renderAsync();
      const { width, height } = full;
      let picture = full;
      if (Math.max(width, height) > side) {
        full.release();
        picture = await context.resize(width >= height ? { width: side } : { height: side }).renderAsync();
      }
      return {
        full: { width, height },
        width: picture.width,
        height: picture.height,
        save: async (format, compress) => (await picture.saveAsync({ format: formats[format], compress })).uri,
        release: () => picture.release(),
      };
    } finally {
      context.release();
    }
  };
}

let found: OpenFitted | null | undefined;

/** Null where the build can't change pictures. */
export function pictureOpener(): OpenFitted | null {
  if (found === undefined) found = phoneOpener();
  return found;
}
