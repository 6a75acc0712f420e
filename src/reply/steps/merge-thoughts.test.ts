/*
 * Checks that neighbouring thoughts become one, and that unchanged input gives back the very same
 * objects.
 */
import { expect, it } from 'vitest';

import type { Phase } from '@/message/phases';

import { mergeThoughts } from './merge-thoughts';

const thought = (durationMs: number, text?: string): Phase => ({ kind: 'thought', durationMs, text });
const search: Phase = { kind: 'search', sources: 0 };

it('takes neighbouring thoughts as one, and as the same one until they change', () => {
  const phases = [thought(3000, 'A '), thought(2000, ' '), thought(1000, 'B'), search, thought(1, 'C')];
  // The durations add up to 6000, and the blank text is skipped instead of leaving an empty
  // paragraph. The last thought stands alone and stays as it was.
  const merged = mergeThoughts(phases);
  expect(merged).toEqual([thought(6000, 'A\n\nB'), search, phases[4]]);
  expect(mergeThoughts([...phases])[0]).toBe(merged[0]);
  // Same first thought but a shorter stretch, so the remembered result must not be used.
  expect(mergeThoughts([phases[0]!, phases[1]!])[0]).toEqual(thought(5000, 'A'));
});

it('gives back a list without such thoughts', () => {
  const phases = [thought(1), search, thought(2)];
  expect(mergeThoughts(phases)).toBe(phases);
});
