/*
 * Covers merging the two lists of a set, keeping rows for one owner, and reading back stored text
 * that may be damaged.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { secureStore } from '@/platform/secure-store';

import { keepSuggestions, keptSuggestions, suggestionsOf } from './suggestions';

const ENTRY = 'home-suggestion-rows';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

const rows = (prompts: string, icon = 'book') => [...prompts].map((prompt) => ({ prompt, icon }));

it('takes a prompt that is shown and in reserve once, as it is shown', () => {
  expect(suggestionsOf({ visible: rows('ab', 'map'), reserve: rows('bc', 'mail') })).toEqual([
    ...rows('ab', 'map'),
    ...rows('c', 'mail'),
  ]);
});

it('keeps the first six for their owner, and writes only what has changed', () => {
  const write = vi.spyOn(secureStore, 'set');
  const writes = () => write.mock.calls.filter(([key]) => key === ENTRY).length;
  keepSuggestions('ana', rows('abcdefghi'));
  expect(keptSuggestions('ana')).toEqual(rows('abcdef'));
  expect([keptSuggestions('ben'), keptSuggestions(null)]).toEqual([null, null]);

  // Running the timers lets a pending write reach the store before the next call, so that two
  // writes cannot pass as one.
  vi.runAllTimers();
  // Differs only past the sixth row, which is cut off before the comparison, so nothing is
  // written. The new icons below do count as a change.
  keepSuggestions('ana', rows('abcdefxyz'));
  vi.runAllTimers();
  expect(writes()).toBe(1);
  keepSuggestions('ana', rows('abcdef', 'map'));
  vi.runAllTimers();
  expect(writes()).toBe(2);
});

it.each([
  ['{"owner":"ana","rows":[{"prompt":"a","icon":"book"},{"prompt":"b","icon":3},null]}', rows('a')],
  ['{"owner":"ana","rows":[]}', null],
  ['{"owner":"ana"}', null],
  ['{"owner"', null],
])('reads what was kept as %s', async (stored, expected) => {
  // Makes the import below evaluate the module again, instead of returning the instance that
  // earlier tests have filled.
  vi.resetModules();
  secureStore.set(ENTRY, stored);
  const { keptSuggestions: keptNow } = await import('./suggestions');
  expect(keptNow('ana')).toEqual(expected);
});
