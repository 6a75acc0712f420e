import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';

import { photoName, useAvatarFile } from './profile-picture';

const PHOTO = 'https://faces.example/ana';
const { files, downloads } = vi.hoisted(() => ({ files: new Set<string>(), downloads: [] as (() => void)[] }));

vi.mock('@clerk/expo', () => ({ useUser: () => ({ user: { hasImage: true, imageUrl: PHOTO } }) }));
vi.mock('@/platform/profile-photos', () => ({
  profilePhotos: {
    find: (name: string) => (files.has(name) ? `file://${name}` : null),
    fetch: (name: string) =>
      new Promise<string>((resolve) => {
        downloads.push(() => {
          files.add(name);
          resolve(`file://${name}`);
        });
      }),
    removeAll: (beginning: string) => [...files].filter((name) => name.startsWith(beginning)).forEach((name) => files.delete(name)),
  },
}));

it('keeps no photo of a person who has left while it was fetched', async () => {
  const { result, unmount } = renderHook(() => useAvatarFile());
  await act(async () => downloads.pop()?.());
  expect(result.current).toBe(`file://${photoName(PHOTO)}`);
  unmount();
  forgetUser();
  expect(files.size).toBe(0);

  renderHook(() => useAvatarFile());
  forgetUser();
  await act(async () => downloads.pop()?.());
  expect(files.size).toBe(0);
});
