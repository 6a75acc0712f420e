import { expect, it, vi } from 'vitest';

import { attachFrom } from './attach-from';
import { fileOfMedia, photoLeftBehind } from './pick-from-phone';
import { rejectionNotice } from './rejection-notice';

const phone = vi.hoisted(() => ({ picks: null as unknown, mayUseCamera: true }));
vi.mock('@/platform/photo-picker', () => ({
  photoPicker: {
    pick: async () => phone.picks,
    askForCamera: async () => phone.mayUseCamera,
    photograph: () => new Promise(() => {}),
    leftBehind: async () => phone.picks,
  },
}));
vi.mock('@/platform/local-file', () => ({ localFile: { size: async () => 7 } }));

const media = { uri: 'a', name: null, size: 5, type: null, isVideo: false, width: 0, height: 0, durationMs: null, thumbnail: null };

it.each([
  ['a JPEG that was made of a HEIC', { name: 'IMG_7.HEIC', type: 'image/jpeg' }, 0, 'IMG_7.jpg', 'image/jpeg', 5],
  ['a PNG without a name', { type: 'image/png' }, 1, 'Photo 2.png', 'image/png', 5],
  ['a film without name and type', { uri: 'x.MOV', isVideo: true }, 0, 'Video 1.mov', 'video/quicktime', 7],
  ['another film', { type: 'video/webm' }, 2, 'Video 3.mp4', 'video/webm', 7],
])('names %s', async (_, told, index, name, type, size) => {
  expect(await fileOfMedia({ ...media, ...told }, index)).toMatchObject({ name, type, size });
});

it('tells what was not taken', async () => {
  const say = vi.fn();
  const add = vi.fn(() => [{ name: 'a.mp3', reason: 'No.' }]);
  await attachFrom('photos', { add }, say);
  phone.picks = [media];
  await attachFrom('photos', { add }, say);
  phone.mayUseCamera = false;
  await attachFrom('camera', { add }, say);
  expect(say.mock.calls.flat()).toEqual([
    null, // cancelled
    null,
    { message: '“a.mp3” can’t be attached. No.' },
    null,
    { message: 'Korvu can’t use the camera. Allow it in Settings.', action: 'settings' },
  ]);
  expect(rejectionNotice([{ name: 'a', reason: 'No.' }, { name: 'b', reason: 'Never.' }])?.message).toBe(
    '2 files can’t be attached. No.',
  );
});

it('brings back the photo for which the system ended the app, once, and no other pick', async () => {
  phone.picks = [media];
  phone.mayUseCamera = true;
  expect(await photoLeftBehind()).toEqual([]);
  void attachFrom('camera', { add: () => [] }, () => {});
  await vi.waitFor(() => expect(localStorage.getItem('korvu.secure.at-camera')).toBe('1'));
  vi.resetModules();
  const nextRun = await import('./pick-from-phone');
  expect(await nextRun.photoLeftBehind()).toEqual([expect.objectContaining({ uri: 'a', type: 'image/jpeg' })]);
  expect(await nextRun.photoLeftBehind()).toEqual([]);
});
