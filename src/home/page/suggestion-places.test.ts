/*
 * Checks which place each prompt gets when one list follows another, with one letter for a prompt
 * and a dash for an empty place.
 */
import { renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';

import { useSuggestionPlaces } from './suggestion-places';

const rows = (prompts: string) => [...prompts].map((prompt) => ({ prompt, icon: prompt }));

it.each([
  ['abc', 'acd', 'adc'],
  ['abc', 'c', '--c'],
  ['abc', 'cba', 'abc'],
  ['a', 'ba', 'ab-'],
  ['', 'a', 'a--'],
])('after %o, the list %o stands as %o', (before, after, expected) => {
  const { result, rerender } = renderHook(({ list }) => useSuggestionPlaces(list, 3), {
    initialProps: { list: rows(before) as ReturnType<typeof rows> | null },
  });
  // A null list comes in between, so the expected order also shows that the places outlast a time
  // without a list.
  rerender({ list: null });
  expect(result.current).toBeNull();
  rerender({ list: rows(after) });
  expect(result.current?.map((row) => row?.prompt ?? '-').join('')).toBe(expected);
});
