/*
 * Exercises the saved values held in memory together with the copy the phone keeps of them. Rows
 * go in through publishSaved, or through takeSavedRows, which also writes the kept copy, and are
 * read back by block. Both stores outlive a test, so they are emptied after each one.
 */
import { afterEach, expect, it, vi } from 'vitest';

import { forgetKeptValues, keepValue, keptValue } from '@/foundation/kept-values';

import { forgetSavedCache, readSavedCache, takeSavedRows } from './kept-cache';
import {
  noteSavedRefused,
  publishSaved,
  readSaved,
  savesRefused,
  seedSaved,
  subscribeSaved,
  type SavedRow,
} from './saved-rows';

// Vitest hoists this above the imports, so the module is already empty when they load.
vi.mock('@clerk/expo', () => ({}));

const row = (messageId: string, value: unknown = true): SavedRow => ({
  messageId,
  block: 0,
  control: 'c',
  value: value as boolean,
});
const valueOf = (messageId: string) => readSaved(`${messageId}:0`).get('c');
const keptThreads = () => (keptValue('ui-states', 'ana') as [string, unknown][]).map(([threadId]) => threadId);

afterEach(() => {
  forgetSavedCache();
  forgetKeptValues();
});

it('holds the values of the threads used last, and tells the blocks whose values changed', () => {
  const listener = vi.fn();
  subscribeSaved('m0:0', listener);
  for (let index = 0; index < 30; index += 1) publishSaved(`t${index}`, [row(`m${index}`)]);
  // Equal values tell nobody, but t0 moves to the end, so the 31st thread pushes out t1 instead.
  publishSaved('t0', [row('m0')]);
  expect(listener).toHaveBeenCalledTimes(1);
  publishSaved('t30', [row('m30')]);
  expect([valueOf('m0'), valueOf('m1')]).toEqual([true, undefined]);
  publishSaved('t0', []);
  expect(valueOf('m0')).toBeUndefined();
  expect(listener).toHaveBeenCalledTimes(2);
});

it('what the backend gave wins over what the phone kept', () => {
  publishSaved('t', [row('m', 'live')]);
  // Thread t is held already, so its kept rows are skipped; the row without a control and the
  // entry 'x' are dropped.
  seedSaved([['t', [row('m', 'old')]], ['u', [row('n', 'kept'), { messageId: 'n' }]], 'x']);
  expect([valueOf('m'), valueOf('n')]).toEqual(['live', 'kept']);
});

it('writes no words of a locked thread to the phone, nor a thread with too many', () => {
  const listed = { title: '', createdAt: 1, updatedAt: 1 };
  keepValue('threads', 'ana', [
    { ...listed, id: 'locked while closed', locked: true },
    ...['locked', 'large', 'plain'].map((id) => ({ ...listed, id, locked: false })),
  ]);
  // The list of threads doesn't name this one, which is enough to keep it off the phone.
  takeSavedRows('ana', 'deleted', [row('e')]);
  takeSavedRows('ana', 'locked while closed', [row('a')]);
  takeSavedRows('ana', 'locked', [row('b')], true);
  // One row over the 400 that are kept; the values still show from memory.
  takeSavedRows(
    'ana',
    'large',
    Array.from({ length: 401 }, () => row('c')),
  );
  takeSavedRows('ana', 'plain', [row('d')]);
  expect(keptThreads()).toEqual(['plain']);
  expect([valueOf('a'), valueOf('b'), valueOf('c')]).toEqual([true, true, true]);

  // Empties the memory, so that what shows next can only come from the kept copy.
  forgetSavedCache();
  readSavedCache('ana');
  expect([valueOf('d'), valueOf('b')]).toEqual([true, undefined]);
});

it('a thread whose values can’t be read takes none until they can', () => {
  noteSavedRefused('t');
  expect(savesRefused('t')).toBe(true);
  // Even an empty answer lifts the refusal.
  publishSaved('t', []);
  expect(savesRefused('t')).toBe(false);
});
