import type { ConvexReactClient } from 'convex/react';
import { ConvexError } from 'convex/values';
import { beforeEach, expect, it, vi } from 'vitest';

import { uploadFile, UploadError } from '@/attachments/upload-file';
import { Aborted } from '@/foundation/calling-off';
import { appState } from '@/platform/app-state';

import { transcribeClip, wordsFor } from './transcribe-clip';

vi.mock('@/thread-data/locks', () => ({ hasLock: Boolean, lockOf: (_: unknown, threadId: string) => threadId === 'locked' }));
vi.mock('@/attachments/upload-file', async (original) => ({ ...(await original<object>()), uploadFile: vi.fn() }));

const UNREACHABLE = 'Couldn’t reach voice input. Check your connection and try again.';

const action = vi.fn();
const connection = { isWebSocketConnected: true };
const convex = {
  mutation: async () => 'https://storage.example/1',
  action,
  query: async () => null,
  connectionState: () => connection,
  subscribeToConnectionState: (tell: (state: typeof connection) => void) => {
    const timer = setTimeout(() => {
      connection.isWebSocketConnected = true;
      tell(connection);
    }, 5);
    return () => clearTimeout(timer);
  },
} as unknown as ConvexReactClient;

const transcribe = (signal = new AbortController().signal, threadId: string | null = null) =>
  transcribeClip({ convex, threadId, uri: 'blob:1', signal });

beforeEach(() => {
  action.mockReset();
  connection.isWebSocketConnected = true;
  vi.mocked(uploadFile).mockReset().mockResolvedValue('clip');
});

it.each(['unreachable', 'spent'] as const)('sends a recording again whose connection broke, at either step: %s', async (reason) => {
  vi.mocked(uploadFile).mockRejectedValueOnce(new UploadError(reason, 'gone'));
  action.mockRejectedValueOnce(new Error('Connection lost while action was in flight'));
  action.mockResolvedValueOnce({ text: ' hello ' });
  expect(await transcribe()).toBe('hello');
  expect(uploadFile).toHaveBeenCalledTimes(3);
});

it('waits for a connection, and gives up on one that never carries', async () => {
  connection.isWebSocketConnected = false;
  action.mockResolvedValue({ text: 'hello' });
  expect(await transcribe()).toBe('hello');
  connection.isWebSocketConnected = true;
  vi.mocked(uploadFile).mockRejectedValue(new UploadError('unreachable', 'gone'));
  await expect(transcribe()).rejects.toThrow(UNREACHABLE);
});

it('keeps what was said while the person is in another app for long', async () => {
  vi.useFakeTimers();
  const state = vi.spyOn(appState, 'get').mockReturnValue('background');
  try {
    action.mockImplementation(() => new Promise((resolve) => setTimeout(() => resolve({ text: 'hello' }), 10 * 60_000)));
    const words = transcribe();
    await vi.advanceTimersByTimeAsync(10 * 60_000);
    expect(await words).toBe('hello');
  } finally {
    state.mockRestore();
    vi.useRealTimers();
  }
});

it('throws away a clip that lands after it was called off', async () => {
  let land = (_: string) => {};
  vi.mocked(uploadFile).mockImplementation(
    ({ signal }) =>
      new Promise((resolve, reject) => {
        land = resolve;
        signal?.addEventListener('abort', () => reject(new Error('Called off.')));
      }),
  );
  const call = new AbortController();
  const words = transcribe(call.signal);
  await vi.waitUntil(() => vi.mocked(uploadFile).mock.calls.length > 0);
  call.abort();
  await expect(words).rejects.toThrow(Aborted);
  action.mockResolvedValue(null);
  land('late');
  await vi.waitFor(() => expect(action.mock.calls.map(([, args]) => args)).toEqual([{ clip: 'late' }]));
});

it.each([
  [new UploadError('refused', '500'), 'Couldn’t transcribe that. Try again?'],
  [new ConvexError('Not authenticated'), 'Sign in to use voice input.'],
  [new ConvexError('You are out of minutes.'), 'You are out of minutes.'],
  [new Error('Request timed out'), UNREACHABLE],
  ['?', 'Couldn’t transcribe that. Try again?'],
])('tells of %s', (error, words) => expect(wordsFor(error)).toBe(words));

it('sends nothing that was said in a thread which has been locked since', async () => {
  await expect(transcribe(undefined, 'locked')).rejects.toThrow('The thread was locked');
  expect(uploadFile).not.toHaveBeenCalled();
});

it('does not take silence for words', async () => {
  action.mockResolvedValue({ text: '  ' });
  await expect(transcribe()).rejects.toThrow('Didn’t catch that. Try again?');
  expect(uploadFile).toHaveBeenCalledOnce();
});
