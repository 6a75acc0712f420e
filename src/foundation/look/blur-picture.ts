import { Image } from 'expo-image';

import type { PictureSource } from './wallpaper';

interface Blur {
  /** The picture is decoded no wider than this, in pixels. */
  maxWidth: number;
  /** Components of the BlurHash. */
  across: number;
  down: number;
}

export interface BlurredSource {
  width: number;
  height: number;
  /** Null when the image library could not make one. */
  blurhash: string | null;
}

/** Loads a picture small, without showing it, and has the image library blur it. */
export async function blurPicture(source: PictureSource, { maxWidth, across, down }: Blur): Promise<BlurredSource> {
  const picture = await Image.loadAsync(source, { maxWidth });
  try {
    const { width, height } = picture;
    return { width, height, blurhash: await Image.generateBlurhashAsync(picture, [across, down]) };
  } finally {
    picture.release();
  }
}
