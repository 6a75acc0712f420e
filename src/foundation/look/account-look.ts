import { forgetOnSignOut } from '../forget-user';
import { jsonEqual } from '../json-equal';
import { list, record, text } from '../readers';
import { createStore, useStore } from '../store';
import {
  accentPref,
  customAccentPref,
  DEFAULT_ACCENT,
  isAccent,
  palettePref,
  readPicturePalette,
  type Accent,
  type HueChroma,
  type PicturePalette,
} from './accent';
import { forgetLooks, forgetLooksExcept, lookFor, putOnLook, refileLook, rememberLook } from './look-memory';
import { readPalette } from './picture-light';
import {
  clampFrost,
  DEFAULT_FROST,
  frostPref,
  fullBlurPref,
  lookKeyOf,
  presetById,
  sameWallpaper,
  wallpaperPref,
  type ImageBackground,
  type PresetBackground,
  type Wallpaper,
} from './wallpaper';

/** A wallpaper photo that the account holds. */
export interface AccountImage {
  /** The backend's id of the stored file. */
  storageId: string;
  url: string;
  palette?: PicturePalette;
}

/** The photos in the backend's answer; one without an id or an address is left out. */
export function readAccountImages(look: unknown): AccountImage[] {
  return (list(record(look)?.images) ?? []).flatMap((image) => {
    const storageId = text(record(image)?.storageId);
    const url = text(record(image)?.url);
    const palette = readPicturePalette(record(image)?.palette);
    return storageId && url ? [{ storageId, url, ...(palette && { palette }) }] : [];
  });
}

/** None before the account's first answer. */
export const accountImages = createStore<readonly AccountImage[] | null>(null);

export const useAccountImages = () => useStore(accountImages);

function paletteOf(wallpaper: Wallpaper | null): PicturePalette | null {
  if (!wallpaper) return null;
  const { background } = wallpaper;
  if (background.kind === 'preset') return presetById(background.id)?.palette ?? null;
  const held = accountImages.get()?.find((image) => image.storageId === background.storageId);
  return held?.palette ?? readPalette(background.url);
}

/** To be called when more has become known of the wallpaper's picture. */
export function refreshPalette() {
  const palette = paletteOf(wallpaperPref.get());
  if (!jsonEqual(palettePref.get(), palette)) palettePref.set(palette);
}

/** Changes the wallpaper alone; the rest of the look stays. */
function showWallpaper(wallpaper: Wallpaper | null) {
  if (!sameWallpaper(wallpaperPref.get(), wallpaper)) wallpaperPref.set(wallpaper);
  refreshPalette();
}

/**
 * Changes the wallpaper and brings back the look that went with it. A wallpaper met for the first time takes over the
 * look in force.
 */
export function chooseBackground(background: PresetBackground | ImageBackground | null) {
  rememberLook();
  const wallpaper = background && { background };
  const key = lookKeyOf(wallpaper);
  const look = lookFor(key);
  showWallpaper(wallpaper);
  if (look) putOnLook(look);
  else rememberLook(key);
}

export function chooseAccent(accent: Accent) {
  accentPref.set(accent);
  rememberLook();
}

export function chooseFrost(frost: number) {
  frostPref.set(clampFrost(frost));
  rememberLook();
}

export function chooseFullBlur(isFull: boolean) {
  fullBlurPref.set(isFull);
  rememberLook();
}

/** A look that a reply proposes. What it leaves out stays as it is. */
export interface ThemeLook {
  background?: { kind: 'none' } | PresetBackground | ImageBackground;
  accent?: string;
  customAccent?: HueChroma;
  frost?: number;
  fullBlur?: boolean;
}

export function applyThemeLook({ background, accent, customAccent, frost, fullBlur }: ThemeLook) {
  if (background?.kind === 'none') chooseBackground(null);
  else if (background?.kind === 'image') {
    const { kind, storageId, url } = background;
    chooseBackground({ kind, storageId, url });
  } else if (background && presetById(background.id)) chooseBackground({ kind: 'preset', id: background.id });

  if (customAccent) {
    const { h, c } = customAccent;
    customAccentPref.set({ h: Math.round(h) % 360, c: Math.round(c * 1000) / 1000 });
  }
  if (isAccent(accent)) accentPref.set(accent);
  if (frost !== undefined) frostPref.set(clampFrost(frost));
  if (fullBlur !== undefined) fullBlurPref.set(fullBlur);
  rememberLook();
}

const imageKey = ({ storageId }: { storageId: string }) => `image:${storageId}`;

/** Brings the phone's wallpaper in step with the photo that the account holds for it. */
function adoptWallpaperImage(wallpaper: Wallpaper, image: ImageBackground, images: readonly AccountImage[]) {
  const held = images.find(({ storageId, url }) =>
    image.storageId === undefined ? url === image.url : storageId === image.storageId,
  );
  if (!held) {
    chooseBackground(null);
  } else if (image.storageId !== undefined && held.url === image.url) {
    showWallpaper(wallpaper);
  } else {
    showWallpaper({ background: { kind: 'image', url: held.url, storageId: held.storageId } });
    refileLook(lookKeyOf(wallpaper), imageKey(held));
  }
}

/** Takes over the account's photos as they are now; what went with a photo that is gone is forgotten. */
export function adoptAccountImages(images: readonly AccountImage[]) {
  accountImages.set(images);
  const wallpaper = wallpaperPref.get();
  if (wallpaper?.background.kind === 'image') adoptWallpaperImage(wallpaper, wallpaper.background, images);
  forgetLooksExcept(images.map(imageKey));
}

/** Back to the plain look, for the next person who signs in on this phone. */
export function forgetAccountLook() {
  accentPref.set(DEFAULT_ACCENT);
  palettePref.set(null);
  customAccentPref.set(null);
  wallpaperPref.set(null);
  frostPref.set(DEFAULT_FROST);
  fullBlurPref.set(false);
  accountImages.set(null);
  forgetLooks();
}

forgetOnSignOut('account look', forgetAccountLook);
