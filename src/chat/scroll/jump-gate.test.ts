/*
 * Checks when the jump button is wanted, how long a press keeps it hidden, and the gate's delay
 * before showing, all against fixed or fake time.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { createJumpGate, jumpShows, pressGliding } from './jump-gate';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

// At 10,000 a press at 8501 is 1499 ms old and still hides the button; one at 8500 is 1500 ms old
// and no longer does.
it.each([
  { held: false, short: 240, pressedAt: null, shows: false },
  { held: false, short: 241, pressedAt: null, shows: true },
  { held: true, short: 5000, pressedAt: null, shows: false },
  { held: false, short: 5000, pressedAt: 8501, shows: false },
  { held: false, short: 5000, pressedAt: 8500, shows: true },
])('wants the button: $shows at $short points, held $held, pressed at $pressedAt', ({ held, short, pressedAt, shows }) =>
  expect(jumpShows(held, short, pressedAt, 10_000)).toBe(shows),
);

it('takes a press for done within the slop of the end', () => {
  expect([pressGliding(0, 33, 100), pressGliding(0, 32, 100)]).toEqual([true, false]);
});

it('shows the button only when it stays wanted, and hides it at once', () => {
  const seen: boolean[] = [];
  const gate = createJumpGate((shown) => seen.push(shown));
  gate.want(true);
  vi.advanceTimersByTime(149);
  gate.want(false);
  vi.advanceTimersByTime(1000);
  expect(seen).toEqual([]);

  gate.want(true);
  vi.advanceTimersByTime(100);
  // Wanting it again doesn't restart the delay: 100 + 50 ms reach the 150.
  gate.want(true);
  vi.advanceTimersByTime(50);
  expect(seen).toEqual([true]);
  gate.want(false);
  expect(seen).toEqual([true, false]);

  gate.want(true);
  // Disposing clears the pending timer, so the button never shows.
  gate.dispose();
  vi.advanceTimersByTime(1000);
  expect(gate.shown()).toBe(false);
});
