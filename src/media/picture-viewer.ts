import { useContext } from 'react';

import type { View } from 'react-native';
import type { AnimatedRef, SharedValue } from 'react-native-reanimated';

import { closesWithLock } from '@/app-state/closing-with-lock';
import { createDoor } from '@/app-state/door';
import { clamp } from '@/foundation/clamp';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore } from '@/foundation/store';

import { FetchesContext, isAtHand } from './fetches';

export interface ViewerImage {
  url: string;
  caption?: string;
  /** The page that the picture came from. */
  source?: { name: string; url: string };
  width?: number;
  height?: number;
}

export type ThumbnailVisibility = 'visible' | 'hidden' | 'gone';

/** The viewer's way back to the pressed thumbnail. A thumbnail that is gone is left alone. */
interface ThumbnailHandle {
  /** What the thumbnail shows; a preview until the full picture has come. */
  uri: string;
  /** Under which the image cache keeps it, instead of its address. */
  cacheKey?: string;
  /** Can be measured on the UI thread. */
  ref: AnimatedRef<View>;
  visibility: SharedValue<ThumbnailVisibility>;
  /** From the thumbnail's place on the page to its place in the window, as of the press. */
  offsetX: number;
  offsetY: number;
}

export type PictureFit = 'cover' | 'contain';

/** Where the pressed thumbnail stood in the window. */
export interface ViewerOrigin {
  x: number;
  y: number;
  width: number;
  height: number;
  radius?: number;
  contentFit?: PictureFit;
  thumbnail?: ThumbnailHandle;
}

export interface ViewerRequest {
  images: readonly ViewerImage[];
  /** The picture shown first. */
  index: number;
  origin?: ViewerOrigin;
}

/** What the app's one picture viewer shows. */
export const imageViewer = createStore<ViewerRequest | null>(null);

const door = createDoor<ViewerRequest>(imageViewer.set);

/** Makes the calling component the one that draws `imageViewer`. */
export const useDrawsPictures = () => door.useHost();

export type PresentPictures = (images: readonly ViewerImage[], index?: number, origin?: ViewerOrigin) => void;

export const showImages: PresentPictures = (images, index = 0, origin) => {
  if (images.length === 0) return;
  door.open({ images, index: clamp(index, 0, images.length - 1), origin });
};

export const closeImages = () => imageViewer.set(null);

forgetOnSignOut('pictures in view', closeImages);
closesWithLock(closeImages);

/** What opens pictures from here, or nothing where they can't be opened. */
export function usePicturePresenter(): PresentPictures | undefined {
  const stands = door.useStands();
  const fetches = useContext(FetchesContext);
  if (fetches || !stands) return stands ? showImages : undefined;
  // The viewer loads what stands beside the pressed one, too.
  return (images, index = 0, origin) => {
    const shown = images.filter(({ url }, at) => at === index || isAtHand(url));
    showImages(shown, shown.indexOf(images[index]!), origin);
  };
}
