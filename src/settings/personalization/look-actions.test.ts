import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';

import { LATE_MS } from '@/foundation/backend/tell-when-late';
import { localFile } from '@/platform/local-file';
import { sendFile } from '@/platform/file-transfer';

import { useLookActions } from './look-actions';

const client = vi.hoisted(() => ({
  mutation: async () => ({ storageId: 's', url: 'https://files.example/s' }),
  connectionState: () => ({ isWebSocketConnected: true }),
}));
vi.mock('convex/react', () => ({ useConvex: () => client }));
vi.mock('@/platform/alert', () => ({ showAlert: () => {}, dropAlerts: () => {} }));
vi.mock('@/platform/file-transfer', () => ({ sendFile: vi.fn() }));
vi.mock('@/platform/photo-picker', () => ({ photoPicker: { pick: async () => [{ uri: 'blob:picked', type: 'image/png' }] } }));
vi.mock('@/platform/picture-maker', () => ({
  pictureOpener: () => async () => ({ save: async () => 'blob:small', release: () => {} }),
}));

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

it('says so while a photo can’t be removed for want of a connection', async () => {
  vi.useFakeTimers();
  const answer = { storageId: 's', url: '' };
  vi.spyOn(client, 'mutation').mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 2 * LATE_MS, answer)));
  vi.spyOn(client, 'connectionState').mockReturnValue({ isWebSocketConnected: false });
  const { result } = renderHook(() => useLookActions());
  void result.current.removeImage('s');
  await act(() => vi.advanceTimersByTimeAsync(LATE_MS));
  expect(result.current.late).toBeTruthy();
  await act(() => vi.advanceTimersByTimeAsync(LATE_MS));
  expect(result.current.late).toBeNull();
});
