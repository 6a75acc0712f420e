/*
 * Follows values from memory to their file and back, with fake timers in place of the quiet second
 * before a write. `forgetKeptValues` empties memory but leaves the files, so here it also plays a
 * restart of the app. The last tests go through the hook `useKept`, which chooses between the live
 * and the kept value.
 */
import { renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { cacheFiles } from '@/platform/files';

import { deleteEveryKeptFile, readKeptFile, writeKeptFile } from './kept-files';
import { EVERYONE, forgetKeptValues, keepValue, keptValue, useKept } from './kept-values';

beforeEach(() => {
  vi.useFakeTimers();
  forgetKeptValues();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('gives a value back at the next start, to its owner only', () => {
  keepValue('threads', 'ann', [1]);
  vi.advanceTimersByTime(1000);
  forgetKeptValues();

  const read = vi.spyOn(cacheFiles, 'read');
  expect(keptValue('threads', 'ann')).toEqual([1]);
  expect(keptValue('threads', 'ben')).toBeUndefined();
  expect(keptValue('threads', '')).toBeUndefined();
  // The first question reads the file, Ben's is answered from memory, and an empty owner is turned
  // away before either.
  expect(read).toHaveBeenCalledTimes(1);
});

it('writes once after a burst, and nothing that the file holds already', () => {
  writeKeptFile('threads', '{"owner":"ann","value":[1]}');
  const write = vi.spyOn(cacheFiles, 'write');

  keepValue('threads', 'ann', [2]);
  vi.advanceTimersByTime(999);
  keepValue('threads', 'ann', [3]);
  // The second value restarted the wait, so 1998 ms after the first one nothing is written yet.
  vi.advanceTimersByTime(999);
  expect(write).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(write.mock.calls).toEqual([['kept-v1/threads.json', '{"owner":"ann","value":[3]}']]);

  forgetKeptValues();
  // This array is a new object, so a write is scheduled, but it is dropped when its text turns out
  // to match the file.
  keepValue('threads', 'ann', [3]);
  vi.runAllTimers();
  expect(write).toHaveBeenCalledTimes(1);
});

it('writes what waits when the app leaves the front', () => {
  keepValue('threads', 'ann', [4]);
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  document.dispatchEvent(new Event('visibilitychange'));
  visibility.mockRestore();
  expect(readKeptFile('threads')).toEqual({ owner: 'ann', value: [4] });
});

it('writes a value again that another tab of the browser has replaced', () => {
  keepValue('threads', 'ann', [1]);
  vi.runAllTimers();
  // Written past the memory of `kept-values.ts`, which still holds the first array. The rewrite
  // depends on comparing with the file's text.
  writeKeptFile('threads', '{"owner":"ann","value":[1,"of a thread that is locked by now"]}');
  keepValue('threads', 'ann', [1]);
  vi.runAllTimers();
  expect(readKeptFile('threads')).toEqual({ owner: 'ann', value: [1] });
});

it('brings nothing back after the person who was signed in is forgotten', () => {
  keepValue('threads', 'ann', [1]);
  vi.advanceTimersByTime(1000);
  // Leaves a write waiting, which would recreate the file after the deletion if its timer weren't
  // cleared.
  keepValue('threads', 'ann', [2]);
  forgetKeptValues();
  deleteEveryKeptFile();
  vi.runAllTimers();
  expect(readKeptFile('threads')).toBeUndefined();
  expect(keptValue('threads', 'ann')).toBeUndefined();

  keepValue('threads', 'ben', [3]);
  vi.runAllTimers();
  expect(readKeptFile('threads')).toEqual({ owner: 'ben', value: [3] });
});

it.each(['{', '[]', '{"owner":1,"value":2}', '{"owner":"ann"}'])('takes the damaged file %s for none', (file) => {
  writeKeptFile('folders', file);
  expect(keptValue('folders', 'ann')).toBeUndefined();
  keepValue('folders', 'ann', 'new');
  vi.runAllTimers();
  expect(readKeptFile('folders')).toEqual({ owner: 'ann', value: 'new' });
});

it('survives values without a text and a full disk', () => {
  // A bigint makes `JSON.stringify` throw, so this value never gets as far as a write.
  keepValue('big', EVERYONE, 1n);
  keepValue('small', EVERYONE, 1);
  vi.spyOn(cacheFiles, 'write').mockImplementation(() => {
    throw new Error('full');
  });
  expect(() => vi.runAllTimers()).not.toThrow();
  expect(keptValue('small', EVERYONE)).toBe(1);
});

/**
 * Stands outside the render callback because `useKept` checks the kept value again whenever this
 * function's identity changes.
 */
const numbers = (kept: unknown) => (Array.isArray(kept) ? (kept as number[]) : undefined);
const follow = (owner: string, value?: number[]) =>
  renderHook((now: { owner: string; value?: number[] }) => useKept('threads', now.owner, now.value, numbers), {
    initialProps: { owner, value },
  });

it('shows the kept value until the live one is there, and keeps that', () => {
  keepValue('threads', 'ann', [1]);
  const { result, rerender } = follow('ann');
  expect(result.current).toEqual([1]);
  rerender({ owner: 'ann', value: [2] });
  expect(result.current).toEqual([2]);
  expect(keptValue('threads', 'ann')).toEqual([2]);

  // A string is no array, so `numbers` rejects it and the hook has nothing to show.
  keepValue('threads', 'ann', 'of an older version');
  expect(follow('ann').result.current).toBeUndefined();
});

it("never keeps one person's answer for the next", () => {
  const ofAnn = [1];
  const { rerender } = follow('ann', ofAnn);
  // The same array under a new owner counts as Ann's answer still. Only another object, as in the
  // next render, is kept for Ben.
  rerender({ owner: 'ben', value: ofAnn });
  expect(keptValue('threads', 'ben')).toBeUndefined();
  rerender({ owner: 'ben', value: [2] });
  expect(keptValue('threads', 'ben')).toEqual([2]);
});
