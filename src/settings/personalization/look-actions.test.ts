import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';
import { showAlert } from '@/platform/alert';
import { localFile } from '@/platform/local-file';
import { sendFile } from '@/platform/file-transfer';

import { useLookActions } from './look-actions';

const client = vi.hoisted(() => ({
  mutation: async () => ({ storageId: 's', url: 'https://files.example/s' }),
  connectionState: () => ({ isWebSocketConnected: true }),
}));
vi.mock('convex/react', () => ({ useConvex: () => client }));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: () => {} }));
vi.mock('@/platform/file-transfer', () => ({ sendFile: vi.fn() }));
vi.mock('@/platform/photo-picker', () => ({ photoPicker: { pick: async () => [{ uri: 'blob:picked', type: 'image/png' }] } }));
const { open } = vi.hoisted(() => ({ open: vi.fn(async () => ({ save: async () => 'blob:small', release: () => {} })) }));
vi.mock('@/platform/picture-maker', () => ({ pictureOpener: () => open }));

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it.each([
  ['was sent', async () => ({ status: 200, body: '{"storageId":"s"}' })],
  ['couldn’t be sent', async () => Promise.reject(new Error('offline'))],
])('leaves no copy behind of a photo that %s', async (_, send) => {
  vi.mocked(sendFile).mockImplementation(send);
  const removed: string[] = [];
  vi.spyOn(localFile, 'remove').mockImplementation((uri) => void removed.push(uri));
  const { result } = renderHook(() => useLookActions());
  await act(() => result.current.uploadPhoto());
  expect(removed).toEqual(['blob:picked', 'blob:small']);
  expect(result.current.uploading).toBe(false);
});

it('says that it is at work while a large photo is made smaller, and stops when that fails', async () => {
  let fail = (_: Error) => {};
  open.mockImplementationOnce(() => new Promise((_, reject) => void (fail = reject)));
  const { result } = renderHook(() => useLookActions());
  await act(async () => void result.current.uploadPhoto());
  expect(result.current.uploading).toBe(true);
  await act(async () => fail(new Error('broken')));
  expect(result.current.uploading).toBe(false);
  expect(showAlert).toHaveBeenCalledWith("Couldn't read that photo", expect.anything());
});

it('tells nobody else that a photo couldn’t be sent', async () => {
  vi.mocked(showAlert).mockClear();
  let fail = (_: Error) => {};
  vi.mocked(sendFile).mockImplementation(() => new Promise((_, reject) => void (fail = reject)));
  const { result } = renderHook(() => useLookActions());
  void result.current.uploadPhoto();
  await vi.waitFor(() => expect(sendFile).toHaveBeenCalled());
  forgetUser();
  await act(async () => fail(new Error('offline')));
  expect(showAlert).not.toHaveBeenCalled();
});
