import { useMemo } from 'react';
import type { ImageRequireSource } from 'react-native';

import aurora from '@assets/backgrounds/aurora.jpg';
import dusk from '@assets/backgrounds/dusk.jpg';
import ember from '@assets/backgrounds/ember.jpg';
import lagoon from '@assets/backgrounds/lagoon.jpg';
import meadow from '@assets/backgrounds/meadow.jpg';
import mist from '@assets/backgrounds/mist.jpg';

import { clamp } from '../clamp';
import { createBoolPref, createJsonPref } from '../prefs';
import { record } from '../readers';
import { useStore } from '../store';
import type { PicturePalette } from './accent';

interface BackgroundPreset {
  id: string;
  label: string;
  picture: ImageRequireSource;
  palette: PicturePalette;
}

export const BACKGROUND_PRESETS: readonly BackgroundPreset[] = [
  { id: 'dusk', label: 'Dusk', picture: dusk, palette: { accent: { h: 323, c: 0.138 }, ground: { h: 337, c: 0.105 } } },
  {
    id: 'lagoon',
    label: 'Lagoon',
    picture: lagoon,
    palette: { accent: { h: 214, c: 0.086 }, ground: { h: 222, c: 0.083 } },
  },
  {
    id: 'meadow',
    label: 'Meadow',
    picture: meadow,
    palette: { accent: { h: 127, c: 0.06 }, ground: { h: 124, c: 0.055 } },
  },
  {
    id: 'ember',
    label: 'Ember',
    picture: ember,
    palette: { accent: { h: 26, c: 0.133 }, ground: { h: 24, c: 0.112 } },
  },
  { id: 'mist', label: 'Mist', picture: mist, palette: { accent: { h: 290, c: 0 }, ground: { h: 290, c: 0.009 } } },
  {
    id: 'aurora',
    label: 'Aurora',
    picture: aurora,
    palette: { accent: { h: 277, c: 0.095 }, ground: { h: 242, c: 0.055 } },
  },
];

export const presetById = (id: string): BackgroundPreset | undefined =>
  BACKGROUND_PRESETS.find((preset) => preset.id === id);

export interface PresetBackground {
  kind: 'preset';
  id: string;
}

export interface ImageBackground {
  kind: 'image';
  url: string;
  /** The backend's id of the stored file; absent for a picture that the account does not hold. */
  storageId?: string;
}

export interface Wallpaper {
  background: PresetBackground | ImageBackground;
}

function readWallpaper(stored: unknown): Wallpaper | null {
  const { kind, id, url, storageId } = record(record(stored)?.background) ?? {};
  if (kind === 'preset' && typeof id === 'string' && presetById(id)) return { background: { kind, id } };
  if (kind === 'image' && typeof url === 'string') {
    return { background: { kind, url, ...(typeof storageId === 'string' && { storageId }) } };
  }
  return null;
}

/** How strongly the chat and the thread list cover the picture, from 0 to 1. */
export const DEFAULT_FROST = 0.85;

export const clampFrost = (value: unknown): number =>
  typeof value === 'number' && Number.isFinite(value) ? clamp(value) : DEFAULT_FROST;

export const wallpaperPref = createJsonPref<Wallpaper | null>('wallpaper', null, readWallpaper);
export const frostPref = createJsonPref('phone-frost', DEFAULT_FROST, clampFrost);
/** Whether the whole picture is blurred. */
export const fullBlurPref = createBoolPref('phone-full-blur', false);

export function sameWallpaper(a: Wallpaper | null, b: Wallpaper | null): boolean {
  if (!a || !b) return a === b;
  const [one, other] = [a.background, b.background];
  if (one.kind === 'preset') return other.kind === 'preset' && one.id === other.id;
  return other.kind === 'image' && one.url === other.url && one.storageId === other.storageId;
}

/** The name under which a wallpaper's look is remembered. */
export function lookKeyOf(wallpaper: Wallpaper | null): string {
  if (!wallpaper) return 'none';
  const { background } = wallpaper;
  if (background.kind === 'preset') return `preset:${background.id}`;
  return background.storageId === undefined ? `url:${background.url}` : `image:${background.storageId}`;
}

/** A picture as an image view takes it: an address, or a picture of the app's own. */
export type PictureSource = string | ImageRequireSource;

/** What the backdrop draws. */
interface ShownWallpaper {
  key: string;
  source: PictureSource;
  frost: number;
  fullBlur: boolean;
}

function shownPicture(wallpaper: Wallpaper | null): Pick<ShownWallpaper, 'key' | 'source'> | null {
  if (!wallpaper) return null;
  const { background } = wallpaper;
  if (background.kind === 'image') return { key: background.url, source: background.url };
  const preset = presetById(background.id);
  return preset ? { key: `preset:${preset.id}`, source: preset.picture } : null;
}

/** The same record until the wallpaper, the frost or the full blur changes. */
export function useWallpaper(): ShownWallpaper | null {
  const wallpaper = useStore(wallpaperPref);
  const frost = useStore(frostPref);
  const fullBlur = useStore(fullBlurPref);

  return useMemo(() => {
    const picture = shownPicture(wallpaper);
    return picture && { ...picture, frost, fullBlur };
  }, [wallpaper, frost, fullBlur]);
}

export const usePictured = (): boolean => useStore(wallpaperPref) !== null;
