import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';

import { microphone } from '@/platform/microphone';

import { transcribeClip } from './transcribe-clip';
import { useDictation } from './use-dictation';

const LOUD = Int16Array.from({ length: 16_000 }, (_, at) => (at % 2 ? 9000 : -9000));

const locked = new Set<string>();
vi.mock('convex/react', () => ({ useConvex: () => null }));
vi.mock('@/thread-data/locks', () => ({ hasLock: Boolean, lockOf: (_: unknown, threadId: string) => locked.has(threadId) }));
vi.mock('@/platform/audio-mode', () => ({ setAudioMode: async () => {} }));
vi.mock('@/platform/microphone', () => ({ microphone: { isAllowed: async () => true, listen: vi.fn() } }));
vi.mock('./transcribe-clip', () => ({ transcribeClip: vi.fn(async () => 'hello') }));

const asksBeforeClosing = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }));

const stop = vi.fn();
beforeEach(() => {
  vi.clearAllMocks();
  locked.clear();
  vi.mocked(microphone.listen).mockImplementation(async ({ rate, onSamples }) => {
    onSamples(LOUD);
    return { rate, stop };
  });
});

it.each<[string, { threadId: string; isLocked?: boolean; isAway?: boolean }, string[]]>([
  ['another chat whose gate is shut', { threadId: 'b', isAway: true }, ['hello']],
  ['another chat that is locked and open', { threadId: 'b', isLocked: true }, ['hello']],
  ['the same one, which is covered', { threadId: 'a', isAway: true }, ['hello']],
  ['the same one, which has been locked', { threadId: 'a', isLocked: true, isAway: true }, []],
])('nobody listens unseen or for a locked thread: %s', async (_, next, words) => {
  const said: string[] = [];
  const onProblem = vi.fn();
  const useIt = ({ threadId, isLocked = false, isAway = false }: typeof next) =>
    useDictation({ threadId, chatKey: threadId, isLocked, isAway, onTranscript: (text) => said.push(text), onProblem });
  const { result, rerender } = renderHook(useIt, { initialProps: { threadId: 'a' } as typeof next });
  await act(async () => result.current.start());
  expect(result.current.status).toBe('recording');
  expect(asksBeforeClosing()).toBe(true);
  await act(async () => rerender(next));
  expect(stop).toHaveBeenCalledOnce();
  expect([result.current.status, said]).toEqual(['idle', words]);
  expect(asksBeforeClosing()).toBe(false);
  expect(vi.mocked(transcribeClip).mock.calls.map(([{ threadId }]) => threadId)).toEqual(words.map(() => 'a'));
  expect(onProblem).toHaveBeenCalledTimes(1 - words.length);
});
