/*
 * Checks the limits at which `formatAge` changes its unit, mostly from both sides; a time still to
 * come counts as "now".
 */
import { expect, it } from 'vitest';

import { formatAge } from './time-words';

/**
 * At noon UTC, 60 days earlier is Mar 21 in nearly every time zone.
 */
const NOW = Date.UTC(2026, 4, 20, 12);
const MINUTE = 60_000;
const DAY = 1440 * MINUTE;

it.each([
  [-DAY, 'now'],
  [MINUTE - 1, 'now'],
  [MINUTE, '1m'],
  [DAY - 1, '23h'],
  [14 * DAY - 1, '13d'],
  [14 * DAY, '2w'],
  [60 * DAY - 1, '8w'],
  [60 * DAY, 'Mar 21'],
])('calls an age of %d ms "%s"', (age, words) => {
  expect(formatAge(NOW - age, NOW)).toBe(words);
});
