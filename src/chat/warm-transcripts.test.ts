import type { ConvexReactClient } from 'convex/react';
import { getFunctionName, type FunctionReference } from 'convex/server';
import type { AppStateStatus } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { deleteEveryKeptFile } from '@/foundation/kept-files';
import { forgetKeptValues, keepValue } from '@/foundation/kept-values';
import { appState } from '@/platform/app-state';

import { forgetKeptTranscripts, hasKeptTranscript } from './kept-transcripts';
import { warmTranscripts } from './warm-transcripts';

vi.mock('@clerk/expo', () => ({}));

const threads = Array.from({ length: 10 }, (_, index) => ({
  id: `t${index}`,
  title: '',
  createdAt: 1,
  updatedAt: 100 + index,
  locked: index === 9 || index === 5,
}));

let asked: string[];
let turn: (state: AppStateStatus) => void;
const client = {
  async query(reference: FunctionReference<'query'>, { threadId }: { threadId: string }) {
    if (!getFunctionName(reference).startsWith('messages')) throw new Error('No such function');
    asked.push(threadId);
    if (threadId === 't8') throw new Error('gone');
    return [{ id: 'm', role: 'user', content: 'Hi', createdAt: 1 }];
  },
} as unknown as ConvexReactClient;

beforeEach(() => {
  vi.useFakeTimers({ now: 1000 });
  vi.spyOn(appState, 'subscribe').mockImplementation((listener) => {
    turn = listener;
    return () => {};
  });
  asked = [];
  keepValue('threads', 'ana', threads);
});
afterEach(() => {
  forgetKeptTranscripts();
  forgetKeptValues();
  deleteEveryKeptFile();
  vi.useRealTimers();
});

it('fetches the threads used last, and later only those that changed since', async () => {
  const stop = warmTranscripts(client, 'ana', () => threads);
  await vi.advanceTimersByTimeAsync(2500);
  expect(asked).toEqual(['t8', 't7', 't6', 't4', 't3', 't2']);
  await vi.advanceTimersByTimeAsync(600);
  expect([hasKeptTranscript('ana', 't7'), hasKeptTranscript('ana', 't8')]).toEqual([true, false]);

  asked = [];
  turn('active');
  await vi.advanceTimersByTimeAsync(300_000);
  expect(asked).toEqual([]);
  threads[3]!.updatedAt = Date.now();
  turn('active');
  await vi.advanceTimersByTimeAsync(2500);
  expect(asked).toEqual(['t3', 't8']);

  asked = [];
  await vi.advanceTimersByTimeAsync(300_000);
  turn('active');
  stop();
  await vi.advanceTimersByTimeAsync(2500);
  expect(asked).toEqual([]);
});
