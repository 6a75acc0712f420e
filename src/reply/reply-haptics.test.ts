/*
 * Runs one watch through the states of four replies, where the calls in each array depend on those
 * before them.
 */
import { expect, test } from 'vitest';

import { createReplyWatch } from './reply-haptics';

test('a reply gets one cue, and only when it was seen running', () => {
  const watch = createReplyWatch();
  expect([watch.fails('old', 'error'), watch.ends('old')]).toEqual([false, false]);

  expect([watch.fails('a', 'thinking'), watch.fails('a', 'complete'), watch.ends('a'), watch.ends('a')]).toEqual([false, false, true, false]);
  expect([watch.fails('b', 'streaming'), watch.fails('b', 'error'), watch.fails('b', 'error')]).toEqual([false, true, false]);
  // The stop clears the running key without a cue, so ends('c') finds nothing left.
  expect([watch.fails('c', 'streaming'), watch.fails('c', 'stopped'), watch.ends('c')]).toEqual([false, false, false]);
});
