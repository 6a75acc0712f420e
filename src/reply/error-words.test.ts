/*
 * Checks which title, detail and action a failed reply's text leads to, and that a limit survives
 * being written as text and read back. The time is passed in, so a reset that is due now or in
 * three hours gives the same words on every run.
 */
import { expect, test } from 'vitest';

import { limitSentinel, parseLimitSentinel } from '@/message/limit-sentinel';

import { describeLimitBlock, describeMessageError } from './error-words';

/**
 * Without a zone this is local time. That does no harm, as the cases only use distances from it.
 */
const NOW = Date.parse('2026-05-04T10:00:00');
const HOUR = 3_600_000;

// A limit that resets exactly at `NOW` already counts as reset. The `constructor` row guards the
// lookup: a plain object would find an inherited member under that name, while the map finds
// nothing and the general words are used.
test.each([
  ['__AUTUMN_GATE__:weekly_exhausted', 'You’ve used this week’s limit.', 'Upgrade for more, or wait for it to reset.', 'upgrade'],
  [`__AUTUMN_GATE__:weekly_exhausted@${NOW + 3 * HOUR}`, 'You’ve used this week’s limit.', 'Resets in 3h', 'upgrade'],
  [`__AUTUMN_GATE__:weekly_exhausted@${NOW}`, 'Your limit has reset.', 'Ask again to keep going.', 'retry'],
  ['__AUTUMN_GATE__:reasoning', 'Thinking requires a paid plan.', 'Upgrade your plan to use it.', 'plans'],
  ['__AUTUMN_GATE__:constructor', 'This requires a paid plan.', 'Upgrade your plan to use it.', 'plans'],
  ['__SERVER_OVERLOAD__ 529', 'Korvu is overloaded right now.', 'Wait a moment and try again.', 'retry'],
  ['  The model went away. ', 'Something went wrong.', 'The model went away.', 'retry'],
  ['', 'Something went wrong.', 'The reply didn’t finish.', 'retry'],
  ['Uncaught InternalServerError', 'Something went wrong.', 'The server ran into a problem. Try again.', 'retry'],
])('"%s"', (text, title, detail, action) => {
  expect(describeMessageError(text, NOW)).toMatchObject({ title, detail, action });
});

test('the plan’s own numbers stand in the words, and a session’s limit offers a plan less loudly', () => {
  const uploads = describeLimitBlock({ reason: 'uploads_exhausted', resetsAt: null }, NOW, { uploads: 20 });
  expect(uploads.title).toBe('You’ve used today’s 20 free uploads.');
  const session = describeLimitBlock({ reason: 'session_exhausted', resetsAt: null }, NOW);
  expect([uploads.emphasis, session.emphasis]).toEqual(['primary', 'secondary']);
});

test('a limit reads as it was written', () => {
  const block = { reason: 'images_exhausted', resetsAt: NOW } as const;
  expect(parseLimitSentinel(limitSentinel(block))).toEqual(block);
  // An unreadable time is dropped but the reason is kept.
  expect(parseLimitSentinel('__AUTUMN_GATE__:images_exhausted@soon')).toEqual({ ...block, resetsAt: null });
  expect(parseLimitSentinel('images_exhausted')).toBeNull();
});
