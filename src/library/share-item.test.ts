import type { ConvexReactClient } from 'convex/react';
import { expect, it, vi } from 'vitest';

import { showAlert } from '@/platform/alert';
import { writeClipboard } from '@/platform/clipboard';

import type { LibraryItem } from './item';
import { copyLink, shareLinkOf } from './share-item';

vi.mock('@/platform/alert', () => ({ showAlert: vi.fn() }));
vi.mock('@/platform/clipboard', () => ({ writeClipboard: vi.fn(async () => true) }));

const file = { kind: 'file', id: 'a', name: 'a', shareId: null } as LibraryItem;
const clientOf = (isWebSocketConnected: boolean) => {
  const mutation = vi.fn(async () => 'a/b');
  return { mutation, connectionState: () => ({ isWebSocketConnected }) } as unknown as ConvexReactClient;
};

it('warns when a file is laid open for the first time', async () => {
  const client = clientOf(true);
  expect(await copyLink(client, file)).toBe(true);
  expect(await vi.mocked(writeClipboard).mock.lastCall?.[0]).toBe(shareLinkOf('file', 'a/b'));
  expect(shareLinkOf('file', 'a/b', 'https://korvu.example//')).toBe('https://korvu.example/file/a%2Fb');
  expect(showAlert).toHaveBeenCalledTimes(1);
  await copyLink(client, { ...file, shareId: 'a/b' } as LibraryItem);
  expect(showAlert).toHaveBeenCalledTimes(1);
});

it('asks for the clipboard in the press itself, as Safari refuses it later', async () => {
  vi.mocked(writeClipboard).mockClear();
  const copied = copyLink(clientOf(true), file);
  expect(writeClipboard).toHaveBeenCalledOnce();
  expect(await copied).toBe(true);
});
