import { beforeEach, describe, expect, it, vi } from 'vitest';

import { secureStore } from '@/platform/secure-store';

import { accentPref, customAccentPref, palettePref } from './accent';
import {
  accountImages,
  adoptAccountImages,
  applyThemeLook,
  chooseAccent,
  chooseBackground,
  chooseFrost,
  chooseFullBlur,
  forgetAccountLook,
  readAccountImages,
} from './account-look';
import { currentKey, currentLook, lookFor } from './look-memory';
import { frostPref, presetById, wallpaperPref } from './wallpaper';

const DUSK = { kind: 'preset', id: 'dusk' } as const;
const PINK = { accent: { h: 350, c: 0.1 }, ground: { h: 350, c: 0.05 } };

beforeEach(forgetAccountLook);

describe('choosing', () => {
  it('brings back the look of each wallpaper', () => {
    chooseAccent('ocean');
    chooseFrost(0.5);
    chooseBackground(DUSK);
    expect(currentLook()).toEqual({ accent: 'ocean', customAccent: null, frost: 0.5, full: false });
    expect(palettePref.get()).toEqual(presetById('dusk')?.palette);

    chooseAccent('cherry');
    chooseFullBlur(true);
    chooseBackground(null);
    expect(currentLook()).toMatchObject({ accent: 'ocean', full: false });
    expect(palettePref.get()).toBeNull();

    chooseBackground(DUSK);
    expect(currentLook()).toMatchObject({ accent: 'cherry', full: true });
  });
});

describe('applyThemeLook', () => {
  it('takes what it can use and remembers it under the new wallpaper', () => {
    applyThemeLook({ background: DUSK, accent: 'purple', customAccent: { h: 372.6, c: 0.12345 }, frost: 0.4 });
    expect(currentKey()).toBe('preset:dusk');
    expect(lookFor('preset:dusk')).toEqual({
      accent: 'auto',
      customAccent: { h: 13, c: 0.123 },
      frost: 0.4,
      full: false,
    });
  });

  it('leaves the wallpaper for a preset that does not exist, and removes it on request', () => {
    chooseBackground(DUSK);
    applyThemeLook({ background: { kind: 'preset', id: 'sunset' }, accent: 'honey' });
    expect([currentKey(), accentPref.get()]).toEqual(['preset:dusk', 'honey']);
    applyThemeLook({ background: { kind: 'none' } });
    expect(currentKey()).toBe('none');
  });
});

describe('adopting the account’s photos', () => {
  const photo = { storageId: 's1', url: 'https://files/1', palette: PINK };

  it('drops a photo that is gone, with what went with it', () => {
    chooseAccent('ocean');
    chooseBackground({ kind: 'image', ...photo });
    chooseAccent('cherry');
    adoptAccountImages([]);
    expect([currentKey(), accentPref.get()]).toEqual(['none', 'ocean']);
    expect(lookFor('image:s1')).toBeUndefined();
  });

  it('leaves a preset and its look alone', () => {
    chooseBackground(DUSK);
    adoptAccountImages([]);
    expect(currentKey()).toBe('preset:dusk');
    expect(lookFor('preset:dusk')).toBeDefined();
  });

  it.each([
    ['keeps a photo and takes over its palette', { kind: 'image', url: photo.url, storageId: 's1' } as const],
    ['follows a photo to its new address', { kind: 'image', url: 'https://old/1', storageId: 's1' } as const],
    ['finds a photo by its address', { kind: 'image', url: photo.url } as const],
  ])('%s', (_case, background) => {
    chooseBackground(background);
    chooseAccent('cherry');
    adoptAccountImages([photo]);
    expect(wallpaperPref.get()).toEqual({ background: { kind: 'image', url: photo.url, storageId: 's1' } });
    expect(palettePref.get()).toEqual(PINK);
    expect(lookFor('image:s1')?.accent).toBe('cherry');
    expect(lookFor(`url:${photo.url}`)).toBeUndefined();
  });

  it('reads the photos that the backend’s answer really has', () => {
    expect(
      readAccountImages({ images: [photo, { storageId: 's2', url: null }, { ...photo, palette: 'pink' }, 7] }),
    ).toEqual([photo, { storageId: 's1', url: photo.url }]);
    expect(readAccountImages(null)).toEqual([]);
  });
});

it('forgets everything of the account’s look', () => {
  chooseBackground(DUSK);
  chooseAccent('cherry');
  applyThemeLook({ customAccent: { h: 1, c: 0.1 }, frost: 0.1, fullBlur: true });
  adoptAccountImages([]);
  forgetAccountLook();
  expect(currentLook()).toEqual({ accent: 'auto', customAccent: null, frost: 0.85, full: false });
  expect([wallpaperPref.get(), palettePref.get(), accountImages.get()]).toEqual([null, null, null]);
  expect([lookFor('none'), lookFor('preset:dusk')]).toEqual([undefined, undefined]);
});

describe('the first start with the look memory', () => {
  const LOOKS = JSON.stringify({ none: { accent: 'grape', frost: 7 }, 'url:a': { accent: 'purple' } });

  /** Prefs are written on the next turn. */
  const written = () => new Promise((resolve) => setTimeout(resolve, 0));

  async function start() {
    vi.resetModules();
    const memory = await import('./look-memory');
    const accent = (await import('./accent')).accentPref.get();
    await written();
    return { accent, looks: [memory.lookFor('none'), memory.lookFor('url:a')] };
  }

  beforeEach(async () => {
    await written();
    localStorage.clear();
    secureStore.set('accent', 'cherry');
    secureStore.set('wallpaper-looks', LOOKS);
  });

  it('is a clean one, once', async () => {
    expect(await start()).toEqual({ accent: 'auto', looks: [undefined, undefined] });
    secureStore.set('accent', 'cherry');
    secureStore.set('wallpaper-looks', LOOKS);
    expect(await start()).toEqual({
      accent: 'cherry',
      looks: [{ accent: 'grape', customAccent: null, frost: 1, full: false }, undefined],
    });
  });

  it('waits while this device’s store can’t be read', async () => {
    const locked = () => {
      throw new Error('locked');
    };
    vi.doMock('@/platform/secure-store', () => ({ secureStore: { ...secureStore, get: locked } }));
    await start();
    vi.doUnmock('@/platform/secure-store');
    expect(secureStore.get('accent')).toBe('cherry');
    expect(secureStore.get('wallpaper-looks')).toBe(LOOKS);
  });
});

it('keeps the frost within its bounds', () => {
  chooseFrost(3);
  expect(frostPref.get()).toBe(1);
  expect(customAccentPref.get()).toBeNull();
});
