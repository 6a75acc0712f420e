/*
 * Checks how requests to open pictures are shaped and how the sizes of pictures are remembered.
 * Mounting the drawing hook plays the part of the viewer. Both the request and the sizes live
 * outside React and carry over from test to test, so the tests use addresses of their own or
 * overwrite what they read.
 */
import { renderHook } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { expect, test } from 'vitest';

import { FetchesContext } from './fetches';
import { imageViewer, showImages, useDrawsPictures, usePicturePresenter } from './picture-viewer';
import { rememberedPicture, rememberedRatio, rememberPicture } from './remembered-pictures';

test('a request keeps its index within its pictures, and no pictures are no request', () => {
  renderHook(useDrawsPictures);
  const images = ['a', 'b', 'c'].map((url) => ({ url }));
  // Index 7 of three pictures ends at 2, the last one, and -3 below ends at 0.
  showImages(images, 7);
  expect(imageViewer.get()?.index).toBe(2);
  showImages(images, -3);
  const request = imageViewer.get();
  expect(request?.index).toBe(0);
  showImages([]);
  // The very same object is expected: an empty list leaves the earlier request untouched.
  expect(imageViewer.get()).toBe(request);
});

test('pictures can be opened only while a viewer stands', () => {
  const { result } = renderHook(usePicturePresenter);
  expect(result.current).toBeUndefined();
  const host = renderHook(useDrawsPictures);
  expect(result.current).toBe(showImages);
  host.unmount();
  expect(result.current).toBeUndefined();
});

test('the viewer loads no picture beside the pressed one that waits for a press of its own', () => {
  renderHook(useDrawsPictures);
  // With fetching off, a remembered size lets a neighbour stay, while "waits" has none and is
  // dropped. The pressed picture stays in any case, and its index moves from 2 to 1.
  rememberPicture('seen', 2, 1);
  const wrapper = ({ children }: { children: ReactNode }) => createElement(FetchesContext, { value: false }, children);
  const { result } = renderHook(usePicturePresenter, { wrapper });
  result.current?.(['waits', 'seen', 'pressed'].map((url) => ({ url })), 2);
  expect(imageViewer.get()).toMatchObject({ images: [{ url: 'seen' }, { url: 'pressed' }], index: 1 });
});

test('the last 400 sizes written are remembered', () => {
  for (let index = 0; index < 400; index += 1) rememberPicture(`${index}`, 2, 1);
  // Writing "0" again makes it the newest, so "1" is now the oldest.
  rememberPicture('0', 4, 1);
  // A height of 0 isn't stored and so pushes nothing out. The next line adds the 401st size, and
  // "1" has to go.
  rememberPicture('flat', 4, 0);
  rememberPicture('new', 4, 1);
  expect(rememberedRatio('0')).toBe(4);
  expect(rememberedPicture('1')).toBeUndefined();
  expect(rememberedPicture('flat')).toBeUndefined();
  expect(rememberedPicture('2')).toEqual({ width: 2, height: 1 });
});

test('pictures written out in their addresses push the oldest out long before', () => {
  // Each address is about 1.5 million characters long. Two of them fit, and the third pushes out
  // the first, although three entries are far below 400.
  const documents = ['a', 'b', 'c'].map((letter) => `data:image/png;base64,${letter.repeat(1_500_000)}`);
  for (const url of documents) rememberPicture(url, 2, 1);
  expect(documents.map((url) => rememberedRatio(url))).toEqual([undefined, 2, 2]);
});
