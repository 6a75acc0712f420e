/*
 * Checks which pieces of a text stay, come and leave when it changes, and how their starts are
 * spread over time.
 */
import { expect, it } from 'vitest';

import { firstRoll, nextRoll, type Letter } from './roll';

const textOf = (letters: readonly Letter[], motion: Letter['motion']) =>
  letters.filter((letter) => letter.motion === motion).map(({ text }) => text).join('');

it('moves only what changed', () => {
  const first = firstRoll('Searching the web', 'live');
  const next = nextRoll(first, 'Searched the web', 'live');
  expect(next.letters.slice(0, 6)).toEqual(first.letters.slice(0, 6));
  // Both texts begin with 'Search', so these six letters rest, and the leaving text holds their
  // place with unseen spacers.
  expect([textOf(next.letters, 'in'), textOf(next.leaving, 'spacer'), textOf(next.leaving, 'out')]).toEqual(['ed the web', 'Search', 'ing the web']);
  // The shared letters keep their keys: 17 from the first text and 10 new ones.
  expect(new Set([...first.letters, ...next.letters].map(({ key }) => key)).size).toBe(17 + 10);
});

it('moves everything for a new tone, and a cut text in one piece', () => {
  const first = firstRoll('Done', 'live');
  expect(textOf(nextRoll(first, 'Done', 'settled').letters, 'in')).toBe('Done');
  const [gone, ...others] = nextRoll(first, 'Done now', 'live', 20).leaving;
  expect([gone?.text, gone?.motion, others]).toEqual(['Done', 'out', []]);
});

// For 10 pieces the full steps of 14 and 8 ms fit, as 240 / 10 and 120 / 10 are larger. For 18 the
// spread is the smaller one and sets the step.
it.each([
  [10, 14, 8],
  [18, 240 / 18, 120 / 18],
])('starts %d pieces one after the other', (count, comingMs, leavingMs) => {
  const next = nextRoll(firstRoll('a'.repeat(count), ''), 'b'.repeat(count), '');
  expect([next.letters[2]?.delayMs, next.leaving[2]?.delayMs]).toEqual([2 * comingMs, 2 * leavingMs]);
});
