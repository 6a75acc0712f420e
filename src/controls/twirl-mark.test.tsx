/*
 * Checks the twirling mark by counting the paths on the page, since the extra layer of petals is
 * there just while a twirl runs. Timers are faked, and haptics and the motion setting are replaced
 * by a shared object that the tests read and change. The last two tests look at the hook's timer
 * and at the petals' boxes on their own.
 */
import { act, cleanup, fireEvent, render, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { petalBoxes } from './petal-boxes';
import { TwirlMark } from './twirl-mark';
import { useTwirl } from './use-twirl';

/**
 * Hoisted, because vi.mock is moved above the imports and its factories need this object by then.
 */
const phone = vi.hoisted(() => ({ reducesMotion: false, press: vi.fn() }));
vi.mock('@/foundation/reduced-motion', () => ({ useReducedMotion: () => phone.reducesMotion }));
vi.mock('@/foundation/haptics', () => ({ tap: phone.press }));

const PLAIN = 12;
/** Each petal of the twirl is drawn in the ink and in the tint. */
const TWIRLING = PLAIN + 24;

const petals = () => document.querySelectorAll('path').length;
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

/** Draws the mark and gives a tap on it. */
function mount() {
  const { container } = render(<TwirlMark color="black" />);
  const mark = container.firstElementChild;
  if (!mark) throw new Error('Nothing was drawn.');
  return () => fireEvent.click(mark);
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  phone.press.mockClear();
});
afterEach(() => {
  // Unmounts while the fake clock is still in place, so that a running twirl clears its timer on
  // the clock that set it.
  cleanup();
  vi.useRealTimers();
  phone.reducesMotion = false;
});

it('twirls once for two taps, and again when it has come to rest', async () => {
  const tap = mount();
  tap();
  // The second tap falls within the first twirl and must neither start another nor give a second
  // haptic tap.
  await pass(1000);
  tap();
  expect(petals()).toBe(TWIRLING);
  expect(phone.press).toHaveBeenCalledOnce();

  // Now 2400 ms after the first tap. The last petal starts at 50 + 11 × 60 = 710 ms and flips for
  // 1500, so it is back at 2210.
  await pass(1400);
  expect(petals()).toBe(PLAIN);
  tap();
  expect(petals()).toBe(TWIRLING);
  expect(phone.press).toHaveBeenCalledTimes(2);
});

it('rests while motion is reduced', () => {
  phone.reducesMotion = true;
  const tap = mount();
  tap();
  expect(petals()).toBe(PLAIN);
  expect(phone.press).not.toHaveBeenCalled();
});

it('leaves no timer behind when it goes away during a twirl', () => {
  const { result, unmount } = renderHook(useTwirl);
  // The void keeps what twirl returns from act, which expects nothing or a promise.
  act(() => void result.current.twirl());
  expect(vi.getTimerCount()).toBe(1);
  unmount();
  expect(vi.getTimerCount()).toBe(0);
});

it('knows the box around a bent petal', () => {
  const measuredByABrowser = { x: 97.77, y: 2.348, width: 48.982, height: 75.202 };
  for (const [side, length] of Object.entries(measuredByABrowser)) {
    // One decimal place lets each side differ by less than 0.05.
    expect(petalBoxes()[1]?.[side as keyof typeof measuredByABrowser]).toBeCloseTo(length, 1);
  }
});
