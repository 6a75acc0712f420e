import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { SETTLE_HEIGHTS } from './settle-heights';

type Settle = (height: number, loaded: boolean) => void;

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function start(onHeight?: (height: number) => void) {
  const heights: number[] = [];
  const overdue = vi.fn();
  const make = new Function(`return ${SETTLE_HEIGHTS}`)() as (pass: (height: number) => void, overdue: () => void) => Settle;
  const settle = make((height) => {
    heights.push(height);
    onHeight?.(height);
  }, overdue);
  return { heights, overdue, settle };
}

test('a page settles before its frame moves, and stays within bounds', () => {
  const { heights, settle, overdue } = start();
  for (const height of [0, 300, 310, 319.2]) {
    settle(height, true);
    vi.advanceTimersByTime(100);
  }
  vi.advanceTimersByTime(60);
  settle(6400, true);
  settle(12, true);
  expect(heights).toEqual([320, 6000, 80]);
  expect(overdue).not.toHaveBeenCalled();
});

test('what holds a load back is not waited for', () => {
  const { heights, settle, overdue } = start();
  settle(300, false);
  vi.advanceTimersByTime(1999);
  expect(heights).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(heights).toEqual([300]);
  expect(overdue).toHaveBeenCalledOnce();
});

test('a page that grows with its frame is held for good', () => {
  const page = start((height) => setTimeout(() => page.settle(height + 20, true), 30));
  page.settle(300, true);
  vi.advanceTimersByTime(60_000);
  expect(page.heights).toEqual([300, 320, 340, 360, 380, 400, 420]);
});

test('a page that grows again and again is held for good, but for what the person opens in it', () => {
  const { heights, settle } = start();
  let height = 300;
  const grow = () => {
    for (let step = 0; step < 10; step++) {
      settle((height += 10), true);
      vi.advanceTimersByTime(100);
    }
    vi.advanceTimersByTime(1000);
  };
  for (let time = 0; time < 4; time++) grow();
  const held = heights.at(-1);
  for (let time = 0; time < 10; time++) grow();
  expect(heights.at(-1)).toBe(held);

  vi.stubGlobal('navigator', { userActivation: { isActive: true } });
  grow();
  expect(heights.at(-1)).toBe(height);
  vi.unstubAllGlobals();
});

test('a page on a slow machine opens in few steps, and is not held before the last', () => {
  const { heights, settle } = start();
  settle(300, true);
  vi.advanceTimersByTime(1000);
  for (const height of [320, 340, 360, 380, 400, 500]) {
    settle(height, true);
    vi.advanceTimersByTime(60);
  }
  vi.advanceTimersByTime(400);
  expect(heights.at(-1)).toBe(500);
});

test('a page that opens and shuts by itself gets its height, each time', () => {
  const { heights, settle } = start();
  settle(300, true);
  vi.advanceTimersByTime(1000);
  const move = (from: number, to: number) => {
    for (let step = 1; step <= 18; step++) {
      settle(from + ((to - from) * step) / 18, true);
      vi.advanceTimersByTime(16);
    }
    vi.advanceTimersByTime(400);
  };
  for (let time = 0; time < 3; time++) {
    move(300, 500);
    expect(heights.at(-1)).toBe(500);
    move(500, 300);
    expect(heights.at(-1)).toBe(300);
  }
});
