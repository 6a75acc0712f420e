/*
 * Checks that colouring reaches the end of the code even when each reading of the clock is a
 * second after the last.
 */
import { expect, it, vi } from 'vitest';

import { colourCode } from './review-highlighter';

it('colours code to its end on a phone that takes a second for each step', () => {
  let now = 0;
  vi.spyOn(Date, 'now').mockImplementation(() => (now += 1000));
  vi.spyOn(performance, 'now').mockImplementation(() => (now += 1000));
  const spans = colourCode({ text: 'const a = "b"; return null;', lang: 'ts', scheme: 'dark' });
  vi.restoreAllMocks();
  expect(spans?.length).toBeGreaterThan(8);
});
