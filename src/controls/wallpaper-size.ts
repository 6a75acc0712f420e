import { createJsonPref, personal } from '@/foundation/prefs';
import { number, record, text } from '@/foundation/readers';
import { useStore } from '@/foundation/store';

interface KeptSize {
  /** The wallpaper's key. */
  key: string;
  width: number;
  height: number;
}

/** Of the app's own pictures, and a fair guess for others. */
const DEFAULT_SIZE = { width: 2560, height: 1600 };

/** The size of the wallpaper's picture, so that it is known before the picture has loaded again. */
const sizePref = personal(createJsonPref<KeptSize | null>('wallpaper-size', null, (stored) => {
  const fields = record(stored);
  const key = text(fields?.key);
  const width = number(fields?.width) ?? 0;
  const height = number(fields?.height) ?? 0;
  return key && width > 0 && height > 0 ? { key, width, height } : null;
}));

export function noteWallpaperSize(key: string, width: number, height: number): void {
  if (!(width > 0 && height > 0)) return;
  const kept = sizePref.get();
  if (kept?.key !== key || kept.width !== width || kept.height !== height) sizePref.set({ key, width, height });
}

/** The size in pixels to reckon with for a wallpaper. */
export function useWallpaperSize(wallpaper: { key: string } | null): { width: number; height: number } {
  const kept = useStore(sizePref);
  const isOwn = wallpaper !== null && !wallpaper.key.startsWith('preset:') && wallpaper.key === kept?.key;
  return isOwn && kept ? kept : DEFAULT_SIZE;
}
