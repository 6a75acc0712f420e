/*
 * Turns a picture's address into four Skia images, from sharp to very blurred. The hook starts one
 * read per address and ignores results that come too late. The read polls the image cache for the
 * file, decodes it and redraws it, each soft level from the one above it. Failures end as null
 * instead of an error, which keeps "there are none" apart from undefined, "not known yet". Images
 * needed only on the way are disposed by hand, and the finished four go to the caller.
 */
import { Image } from 'expo-image';
import { useEffect, useState } from 'react';
import type { SkImage } from '@shopify/react-native-skia';

import { loadSkia } from '@/platform/skia';

/** A picture at falling sharpness, for a shader that blends them to any blur. */
export interface PictureLevels {
  sharp: SkImage;
  soft: SkImage;
  softer: SkImage;
  softest: SkImage;
  /** Of the picture itself, in pixels. */
  width: number;
  height: number;
}

/** What the levels need of the GPU canvas. */
type Kit = Pick<ReturnType<typeof loadSkia>, 'Skia' | 'TileMode' | 'FilterMode' | 'MipmapMode'>;

/**
 * Limits the longer side of the sharp level in pixels: 4096 × 3072 becomes 2048 × 1536, while
 * smaller pictures keep their size.
 */
const LONGEST = 2048;
/** The shorter sides, and the blur of each. */
const SOFT = [
  { side: 256, sigma: 0.8 },
  { side: 64, sigma: 0.8 },
  { side: 12, sigma: 0.9 },
] as const;

/**
 * Eight looks with 150 ms after each give the file about 1.2 seconds to arrive, besides the time
 * of the looks themselves.
 */
const CACHE_TRIES = 8;
const CACHE_WAIT_MS = 150;

/** The levels of the picture at an address: undefined while nobody knows them, null where there are none. */
export function usePictureLevels(address: string | undefined): PictureLevels | null | undefined {
  const [read, setRead] = useState<{ address: string; levels: PictureLevels | null }>();
  useEffect(() => {
    if (address === undefined) return;
    const reading = new AbortController();
    void readLevels(address, reading.signal).then((levels) => {
      // An aborted read also resolves to null, which would be taken for a picture without levels
      // if it were stored.
      if (!reading.signal.aborted) setRead({ address, levels });
    });
    return () => reading.abort();
  }, [address]);
  // The address is kept beside the levels, so in the first render after a change the old picture's
  // levels are not given out for the new one.
  return read && read.address === address ? read.levels : undefined;
}

async function readLevels(address: string, signal: AbortSignal): Promise<PictureLevels | null> {
  try {
    const file = await cachedPictureFile(address, signal);
    // An abort also yields no file. Leaving here keeps it from being reported as a picture that
    // never arrived.
    if (signal.aborted) return null;
    // The await is needed: a promise returned without it would reject outside this try, past the
    // catch below.
    if (file) return await loadPictureLevels(loadSkia(), file);
    console.warn('The painted picture never reached the phone’s image cache, so it lands without a reveal.');
  } catch (error) {
    console.warn('The painted picture couldn’t be read for its reveal, so it lands without one.', error);
  }
  return null;
}

/** Where the phone keeps a picture that was just shown. It may still be on its way there. */
export async function cachedPictureFile(address: string, signal: AbortSignal): Promise<string | null> {
  for (let tries = 0; tries < CACHE_TRIES; tries += 1) {
    // A failed look counts as "not there yet" and is tried again like an empty one.
    const path = await Image.getCachePathAsync(address).catch(() => null);
    if (signal.aborted) return null;
    if (path) return path.startsWith('file://') ? path : `file://${path}`;
    await wait(CACHE_WAIT_MS, signal);
    if (signal.aborted) return null;
  }
  return null;
}

const wait = (ms: number, signal: AbortSignal) =>
  new Promise<void>((resolve) => {
    const timer = setTimeout(resolve, ms);
    // An abort ends the wait early by resolving, not rejecting, so the loop checks the signal
    // afterwards. A signal that is already aborted fires no event, which is why the loop also
    // checks it before waiting.
    signal.addEventListener('abort', () => {
      clearTimeout(timer);
      resolve();
    });
  });

async function loadPictureLevels(kit: Kit, file: string): Promise<PictureLevels | null> {
  const bytes = await kit.Skia.Data.fromURI(file);
  const picture = kit.Skia.Image.MakeImageFromEncoded(bytes);
  try {
    return picture && levelsOf(kit, picture);
  } finally {
    // The decoded picture can go as soon as the levels are made, because each of them is a redrawn
    // copy.
    picture?.dispose();
    bytes.dispose();
  }
}

export function levelsOf(kit: Kit, picture: SkImage): PictureLevels | null {
  const [width, height] = [picture.width(), picture.height()];
  const scale = Math.min(1, LONGEST / Math.max(width, height));
  const made: SkImage[] = [];
  // Redrawn even at scale 1, so the sharp level never is the source image that the caller
  // disposes.
  const sharp = redraw(kit, picture, width * scale, height * scale, 0);
  for (const { side, sigma } of SOFT) {
    const above = made.at(-1) ?? sharp;
    const next = above && shrink(kit, above, side, sigma);
    if (next) made.push(next);
    else break;
  }
  const [soft, softer, softest] = made;
  if (sharp && soft && softer && softest) return { sharp, soft, softer, softest, width, height };
  // The shader needs all four levels, so an incomplete set is freed and counts as none.
  for (const left of [sharp, ...made]) left?.dispose();
  return null;
}

/** Halves a picture again and again and blurs only the last, small one. */
function shrink(kit: Kit, picture: SkImage, side: number, sigma: number): SkImage | null {
  let current = picture;
  const shorter = () => Math.min(current.width(), current.height());
  const drop = () => {
    // The picture passed in still belongs to the caller, so only the halves made here are freed.
    if (current !== picture) current.dispose();
  };
  // Linear filtering without mipmaps reads only neighbouring pixels, so one big step down would
  // skip detail and flicker into rough edges. A shorter side of 1024 goes to 512 and 256 for side
  // 256, and the last draw then only blurs. A side of 300 skips the loop and is scaled by 256/300.
  while (shorter() / 2 >= side) {
    const half = redraw(kit, current, current.width() / 2, current.height() / 2, 0);
    drop();
    if (!half) return null;
    current = half;
  }
  const scale = side / shorter();
  const shrunk = redraw(kit, current, current.width() * scale, current.height() * scale, sigma);
  drop();
  return shrunk;
}

function redraw({ Skia, TileMode, FilterMode, MipmapMode }: Kit, picture: SkImage, wide: number, high: number, sigma: number) {
  // A very flat picture must not round down to nothing: 8192 × 1 at scale 0.25 would be 2048 × 0,
  // and becomes 2048 × 1.
  const [width, height] = [wide, high].map((length) => Math.max(1, Math.round(length))) as [number, number];
  const surface = Skia.Surface.Make(width, height);
  if (!surface) return null;
  const paint = Skia.Paint();
  // The blur is measured in pixels of the small result, so the same sigma looks far wider once a
  // smaller level is stretched over the frame.
  if (sigma > 0) paint.setImageFilter(Skia.ImageFilter.MakeBlur(sigma, sigma, TileMode.Clamp, null));
  const from = Skia.XYWHRect(0, 0, picture.width(), picture.height());
  const to = Skia.XYWHRect(0, 0, width, height);
  surface.getCanvas().drawImageRectOptions(picture, from, to, FilterMode.Linear, MipmapMode.None, paint);
  surface.flush();
  // The snapshot outlives its surface, which can therefore be disposed right away.
  const drawn = surface.makeImageSnapshot();
  surface.dispose();
  return drawn;
}
