import { expect, it, vi } from 'vitest';

import { chooseFiles } from './page/file-chooser';
import type * as phone from './photo-picker';
import { photoPicker } from './photo-picker.web';

vi.mock('./page/file-chooser', () => ({ chooseFiles: vi.fn() }));
const seen = vi.hoisted(() => ({ width: 1, height: 1 }));
vi.mock('./page/picture-size', () => ({ pictureSize: async () => seen }));
vi.mock('./picture-maker.web', () => ({
  pictureOpener: () => async () => ({ save: async (format: string) => `data:image/${format};base64,c21hbGw=`, release: () => {} }),
}));

const device = vi.hoisted(() => ({ OS: 'android', assets: [] as object[] }));
vi.mock('react-native', () => ({ Platform: device }));
vi.mock('expo-image-picker', () => ({
  UIImagePickerPreferredAssetRepresentationMode: {},
  launchImageLibraryAsync: async () => ({ assets: device.assets }),
}));
vi.mock('expo-video-thumbnails', () => ({
  async getThumbnailAsync(video: string) {
    if (video.endsWith('.broken')) throw new Error('No video');
    return { uri: `${video}.jpg` };
  },
}));

it('takes every photo that was picked in a browser', async () => {
  const files = Array.from({ length: 12 }, (_, n) => new File(['x'], `${n}.png`, { type: 'image/png' }));
  vi.mocked(chooseFiles).mockResolvedValue(files);
  expect(await photoPicker.pick(['images'], 10)).toHaveLength(12);
});

it.each([
  ['as it is', 1200, 'bGFyZ2U='],
  ['made smaller, when a camera has taken it', 4032, 'c21hbGw='],
])('in a browser gives a portrait %s', async (_, width, base64) => {
  seen.width = width;
  vi.mocked(chooseFiles).mockResolvedValue([new File(['large'], 'me.jpg', { type: 'image/jpeg' })]);
  expect(await photoPicker.portrait('camera')).toMatchObject({ type: 'image/jpeg', base64 });
});

/** Imports of the platform find the browser's files here. */
const onPhone = async () => {
  const file = './photo-picker.ts';
  return ((await import(/* @vite-ignore */ file)) as typeof phone).photoPicker;
};

it.each([
  ['android', 'file:///cache/1.png', 'image/png', null, 'image/png'],
  ['android', 'file:///cache/1.webp', 'image/webp', null, 'image/jpeg'],
  ['android', 'file:///cache/1.jpeg', 'image/heic', null, 'image/jpeg'],
  ['ios', 'file:///cache/1.gif', 'image/gif', 9, 'image/gif'],
])('on %s names what %s really holds', async (OS, uri, mimeType, size, type) => {
  Object.assign(device, { OS, assets: [{ uri, mimeType, fileSize: 9, type: 'image', width: 1, height: 1 }] });
  expect(await (await onPhone()).pick(['images'], 1, 0.8)).toEqual([expect.objectContaining({ size, type })]);
});

it.each([
  ['a still of a video', 'file:///cache/1.mov', 'file:///cache/1.mov.jpg'],
  ['no still of what it can’t open', 'file:///cache/2.broken', null],
])('on a phone has %s', async (_, uri, still) => {
  Object.assign(device, { OS: 'ios', assets: [{ uri, type: 'video', assetId: 'A/L0/001' }] });
  expect(await (await onPhone()).pick(['videos'], 1, 0.8)).toEqual([expect.objectContaining({ uri, thumbnail: still })]);
});
