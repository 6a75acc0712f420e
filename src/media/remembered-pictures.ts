import { dropOldest } from '@/foundation/drop-oldest';

/** The natural sizes of pictures loaded in this run, so that their frames keep their shape when they load again. */
const MOST = 400;

export interface PictureSize {
  width: number;
  height: number;
}

/** By address, the one written longest ago first. */
const sizes = new Map<string, PictureSize>();

export function rememberPicture(url: string, width: number, height: number) {
  if (!(width > 0 && height > 0)) return;
  sizes.delete(url);
  sizes.set(url, { width, height });
  dropOldest(sizes, MOST);
}

export const rememberedPicture = (url: string) => sizes.get(url);

/** Width by height. */
export function rememberedRatio(url: string): number | undefined {
  const size = sizes.get(url);
  return size && size.width / size.height;
}
