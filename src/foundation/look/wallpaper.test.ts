/*
 * Checks how a wallpaper is read from the device, named, compared and handed to a component.
 * `preset` and `image` build the values; the reading test imports the module anew for each stored
 * text, while the others share one instance and its prefs.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { secureStore } from '@/platform/secure-store';

import {
  clampFrost,
  frostPref,
  lookKeyOf,
  presetById,
  sameWallpaper,
  useWallpaper,
  wallpaperPref,
  type Wallpaper,
} from './wallpaper';

const preset = (id: string): Wallpaper => ({ background: { kind: 'preset', id } });
const image = (url: string, storageId?: string): Wallpaper => ({ background: { kind: 'image', url, storageId } });

// The pref is shared by the tests, so it is put back to no wallpaper.
afterEach(() => act(() => wallpaperPref.set(null)));

it.each([
  ['a preset', preset('dusk'), preset('dusk')],
  ['a preset that is no more', preset('sunset'), null],
  ['a photo', image('a.jpg', 's1'), image('a.jpg', 's1')],
  ['a photo with a broken id', { background: { kind: 'image', url: 'a.jpg', storageId: 7 } }, image('a.jpg')],
  ['a photo without an address', { background: { kind: 'image' } }, null],
  ['something else', [1], null],
])('reads %s from this device', async (_case, stored, expected) => {
  secureStore.set('wallpaper', JSON.stringify(stored));
  vi.resetModules();
  const fresh = await import('./wallpaper');
  // `toEqual` takes an undefined `storageId` for a missing one, so a photo with a broken id may
  // come back with either.
  expect(fresh.wallpaperPref.get()).toEqual(expected);
});

// Numbers out of range go to the nearer end, but NaN and text give the default of 0.85.
it.each([
  [1.7, 1],
  [-0.2, 0],
  [0.4, 0.4],
  [NaN, 0.85],
  ['0.4', 0.85],
])('clamps a frost of %s to %s', (value, frost) => expect(clampFrost(value)).toBe(frost));

// A photo's storage id comes before its address, so its look is still found when the address
// changes.
it.each([
  [null, 'none'],
  [preset('dusk'), 'preset:dusk'],
  [image('a.jpg', 's1'), 'image:s1'],
  [image('a.jpg'), 'url:a.jpg'],
])('files the look of %j under %s', (wallpaper, key) => expect(lookKeyOf(wallpaper)).toBe(key));

it('tells wallpapers apart', () => {
  const wallpapers = [null, preset('dusk'), preset('mist'), image('a.jpg'), image('a.jpg', 's1'), image('b.jpg', 's1')];
  // The clone shares no objects with the original, so the comparison has to go by content.
  const same = wallpapers.map((a) => wallpapers.map((b) => sameWallpaper(a, structuredClone(b))));
  // True is expected on the diagonal alone: photos with the same storage id but different
  // addresses count as different, although their looks share a key.
  expect(same).toEqual(wallpapers.map((_, row) => wallpapers.map((__, column) => row === column)));
});

it('shows the same wallpaper until something about it changes', () => {
  const { result, rerender } = renderHook(() => useWallpaper());
  expect(result.current).toBeNull();
  act(() => wallpaperPref.set(preset('dusk')));
  expect(result.current).toEqual({
    key: 'preset:dusk',
    source: presetById('dusk')?.picture,
    frost: 0.85,
    fullBlur: false,
  });
  const before = result.current;
  rerender();
  // `toBe` asks for the very same object, so a mere redraw must not build a new one.
  expect(result.current).toBe(before);
  act(() => frostPref.set(0.5));
  expect(result.current?.frost).toBe(0.5);
});
