import { expect, test } from 'vitest';

import type { Phase } from '@/message/phases';

import { createPhaseGate } from './phase-gate';

const at = (contentOffset?: number) => ({ kind: 'search', contentOffset }) as Phase;

test('phases wait for their text, and stay once they are through', () => {
  const letThrough = createPhaseGate();
  const phases = [at(), at(5), at(20), at(3)];
  const first = letThrough(phases, 5, false);
  expect(first).toEqual(phases.slice(0, 2));
  expect(letThrough(phases, 9, false)).toBe(first);
  expect(letThrough(phases, 9, true)).toBe(phases);
  // Text turned up before a phase that is on screen.
  expect(letThrough(phases, 12, false)).toBe(phases);
  // The reply starts over.
  expect(letThrough([], 0, true)).toEqual([]);
  expect(letThrough([at(8)], 2, false)).toEqual([]);
});
