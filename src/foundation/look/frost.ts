import { forgetOnSignOut } from '../forget-user';
import { createStore, useStore } from '../store';
import type { PictureSource } from './wallpaper';

/** A request to show the wallpaper blurred, under a veil. */
export interface Frost {
  /** The shown wallpaper's key. */
  key: string;
  source: PictureSource;
  /** In whole pixels. */
  blurRadius: number;
  /** The colour laid over the blurred picture. */
  veil: string;
}

/** Each ready picture is held in memory by the image library. */
const MOST_READY = 6;

interface ReadyFrosts {
  /** Bitmap keys, the oldest first. */
  bitmaps: readonly string[];
  last: Frost | null;
}

const NONE_READY: ReadyFrosts = { bitmaps: [], last: null };

const readyFrosts = createStore(NONE_READY);

/** Two frosts with the same bitmap key need the same blurred picture; their veils may differ. */
export const bitmapKeyOf = ({ blurRadius, key }: Frost): string => `${blurRadius}|${key}`;

const isReady = (frost: Frost, { bitmaps }: ReadyFrosts) => bitmaps.includes(bitmapKeyOf(frost));

/** For those who ask outside of a drawing. */
export const isFrostReady = (frost: Frost): boolean => isReady(frost, readyFrosts.get());

/** To be called when the blurred picture has loaded, and also when it failed to, so that nobody waits for it. */
export function markFrostReady(frost: Frost) {
  const bitmap = bitmapKeyOf(frost);
  readyFrosts.set(({ bitmaps }) => ({
    bitmaps: [...bitmaps.filter((key) => key !== bitmap), bitmap].slice(-MOST_READY),
    last: frost,
  }));
}

export const forgetFrostReady = () => readyFrosts.set(NONE_READY);

forgetOnSignOut('blurred wallpapers', forgetFrostReady);

/** The frost to draw now: until a new blur is ready the previous one stays, already under the new veil. */
export function useShownFrost(frost: Frost | null): Frost | null {
  const ready = useStore(readyFrosts);
  if (!frost || isReady(frost, ready)) return frost;
  return ready.last && { ...ready.last, veil: frost.veil };
}

/** Whether the frost's blurred picture has yet to be drawn out of sight. */
export function useFrostPending(frost: Frost | null): boolean {
  const ready = useStore(readyFrosts);
  return frost !== null && !isReady(frost, ready);
}
