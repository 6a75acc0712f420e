import { expect, test } from 'vitest';

import { imageViewer, showImages } from './picture-viewer';
import { rememberedPicture, rememberedRatio, rememberPicture } from './remembered-pictures';

test('a request keeps its index within its pictures, and no pictures are no request', () => {
  const images = ['a', 'b', 'c'].map((url) => ({ url }));
  showImages(images, 7);
  expect(imageViewer.get()?.index).toBe(2);
  showImages(images, -3);
  const request = imageViewer.get();
  expect(request?.index).toBe(0);
  showImages([]);
  expect(imageViewer.get()).toBe(request);
});

test('the last 400 sizes written are remembered', () => {
  for (let index = 0; index < 400; index += 1) rememberPicture(`${index}`, 2, 1);
  rememberPicture('0', 4, 1);
  rememberPicture('flat', 4, 0);
  rememberPicture('new', 4, 1);
  expect(rememberedRatio('0')).toBe(4);
  expect(rememberedPicture('1')).toBeUndefined();
  expect(rememberedPicture('flat')).toBeUndefined();
  expect(rememberedPicture('2')).toEqual({ width: 2, height: 1 });
});
