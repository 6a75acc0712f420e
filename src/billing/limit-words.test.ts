/*
 * Checks the sentences about limits and the delay after which a reset's words are made again.
 * Waits are added to one fixed local noon, so weekdays and dates come out the same on each run.
 */
import { expect, it } from 'vitest';

import {
  formatAllowanceLeft,
  formatFreeMessagesLeft,
  freeMessagesLine,
  limitTitle,
  resetLabel,
  resetTickMs,
  warningLine,
} from './limit-words';

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
/** A Wednesday at noon, wherever the test runs. */
const NOW = new Date(2026, 6, 15, 12).getTime();

// A wait of 26 hours ends on Thursday, and its tick of 2 hours leads to the point where one day is
// left. Six days and 23 hours end on a Wednesday again, so the date is expected although less than
// a week has passed.
it.each([
  [-HOUR, 'soon', null],
  [30 * SECOND, 'soon', 30 * SECOND],
  [90 * SECOND, 'in 1m', 30 * SECOND],
  [5 * MINUTE, 'in 5m', MINUTE],
  [3 * HOUR, 'in 3h', MINUTE],
  [DAY - MINUTE, 'in 23h 59m', MINUTE],
  [26 * HOUR, 'Thu', 2 * HOUR],
  [6 * DAY + 23 * HOUR, 'Jul 22', 5 * DAY + 23 * HOUR],
  [8 * DAY, 'Jul 23', 7 * DAY],
])('a reset %i ms away is told as %j, true for %s ms', (wait, words, tick) => {
  expect(resetLabel(NOW + wait, NOW)).toBe(`Resets ${words}`);
  expect(resetTickMs(NOW + wait, NOW)).toBe(tick);
});

it('says what is used up and what is left', () => {
  // Counts are cut down to whole messages, so 0.5 is none and 1.9 is one, while percentages are
  // rounded, so 12.5 becomes 13. A month has no words of its own and the line ends after "left".
  expect([
    limitTitle('uploads_exhausted'),
    limitTitle('uploads_exhausted', { uploads: 1 }),
    limitTitle('images_exhausted', { images: 3 }),
    limitTitle('other'),
    warningLine({ pot: 'session', threshold: 80, resetsAt: NOW + 2 * HOUR }, NOW),
    warningLine({ pot: 'weekly', threshold: 90 }, NOW),
    freeMessagesLine({ remaining: -2, included: 10, interval: 'week' }),
    freeMessagesLine({ remaining: 0.5, included: 1, interval: 'month' }),
    formatFreeMessagesLeft({ remaining: -2 }),
    formatFreeMessagesLeft({ remaining: 1.9 }, { compact: true }),
    formatAllowanceLeft({ kind: 'messages', remaining: 3 }),
    formatAllowanceLeft({ kind: 'usage', unlimited: false, remainingPct: 12.5 }),
  ]).toEqual([
    'You’ve used today’s 5 free uploads',
    'You’ve used today’s free upload',
    'You’ve used today’s 3 free pictures',
    undefined,
    'You’ve used 80% of this session · Resets in 2h',
    'You’ve used 90% of this week',
    'You’re on Tolvi · 0 of 10 messages left this week',
    'You’re on Tolvi · 0 of 1 message left',
    'No free messages left',
    '1 message left',
    '3 free messages left',
    '13% left',
  ]);
});
