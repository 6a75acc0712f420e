import { act, render } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import { accountImages, chooseBackground, forgetAccountLook } from '@/foundation/look/account-look';
import { wallpaperPref } from '@/foundation/look/wallpaper';

import { AppearanceSync } from './appearance-sync';

const backend = vi.hoisted(() => ({ isAuthenticated: true, look: undefined as unknown }));

vi.mock('convex/react', () => ({
  useConvexAuth: () => backend,
  useQueries: (queries: object) => ('answer' in queries ? { answer: backend.look } : {}),
}));

const PHOTO = { storageId: 's1', url: 'https://files/1' };

beforeEach(() => {
  act(forgetAccountLook);
  chooseBackground({ kind: 'image', ...PHOTO });
});

it.each([
  ['takes over the account’s photos', true, { images: [PHOTO] }, [PHOTO], true],
  ['takes an account without a look for one without photos', true, null, [], false],
  ['changes nothing while the answer is on its way', true, undefined, null, true],
  ['changes nothing when the query fails', true, new Error('offline'), null, true],
  ['asks nothing while signed out', false, { images: [] }, null, true],
])('%s', (_case, isAuthenticated, look, images, keepsWallpaper) => {
  Object.assign(backend, { isAuthenticated, look });
  render(<AppearanceSync />);
  expect(accountImages.get()).toEqual(images);
  expect(wallpaperPref.get() !== null).toBe(keepsWallpaper);
});
