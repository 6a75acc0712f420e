import { dropOldest } from '@/foundation/drop-oldest';
import { forgetOnSignOut } from '@/foundation/forget-user';
import type { Size } from '@/message/measured-sizes';
import { cacheFiles } from '@/platform/files';

export const MIN_FRAME_HEIGHT = 80;
export const MAX_FRAME_HEIGHT = 6000;
/** Before anything is known of a visual. */
export const UNKNOWN_FRAME_HEIGHT = 320;

const WIDTHS = 4;
const VISUALS = 200;

/** In which older versions of the app kept the heights. */
const OLD_FILE = 'korvu-frame-heights.json';

/** By visual, the newest last; each has one size a width, the newest first. */
const heights = new Map<string, readonly Size[]>();
forgetOnSignOut('heights of visuals', () => heights.clear());

export function rememberFrameHeight(key: string, width: number, height: number): void {
  if (!(width > 0 && height > 0)) return;
  const known = heights.get(key) ?? [];
  if (known[0]?.width === width && known[0].height === height) return;
  heights.delete(key);
  heights.set(key, [{ width, height }, ...known.filter((size) => size.width !== width)].slice(0, WIDTHS));
  dropOldest(heights, VISUALS);
}

let isTidy = false;

export function rememberedFrameHeights(key: string): readonly Size[] | undefined {
  if (!isTidy) {
    isTidy = true;
    try {
      cacheFiles.remove(OLD_FILE);
    } catch {
      // The system clears the folder by itself some day.
    }
  }
  return heights.get(key);
}
