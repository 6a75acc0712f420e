import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { createLiveFrames } from './live-frames';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** Cards, one below the other, seen through a window of 700 points. */
function start(count: number, size = 300) {
  let scrolled = 0;
  const frames = createLiveFrames(() => 700);
  const cards = Array.from({ length: count }, (_, card) => card);
  for (const card of cards) frames.claim(card, () => ({ top: card * size - scrolled, bottom: (card + 1) * size - scrolled }));
  const running = () => cards.filter((card) => frames.runs(card));
  const scroll = (to: number) => {
    scrolled = to;
    vi.advanceTimersByTime(300);
  };
  return { frames, running, scroll };
}

test('what is looked at runs, whichever wanted to first', () => {
  const { running, scroll } = start(6);
  expect(running()).toEqual([0, 1, 2]);
  scroll(1100);
  expect(running()).toEqual([3, 4, 5]);
  scroll(0);
  expect(running()).toEqual(expect.arrayContaining([0, 1]));
});

test('all small ones that are in view run', () => {
  const { running, scroll } = start(9, 150);
  expect(running()).toEqual([0, 1, 2, 3, 4]);
  scroll(650);
  expect(running()).toEqual([4, 5, 6, 7, 8]);
});

test('the last three that were touched go on out of sight', () => {
  const { frames, running, scroll } = start(12);
  for (const card of [0, 1, 2]) frames.touch(card);
  scroll(1500);
  expect(running()).toEqual([0, 1, 2, 5, 6, 7]);
  frames.touch(5);
  scroll(2700);
  expect(running()).toEqual([1, 2, 5, 9, 10, 11]);
});

test('three run as long as nobody else wants to, and a stopped one takes nobody’s turn', () => {
  const { frames, running } = start(4);
  expect(running()).toEqual([0, 1, 2]);
  frames.rest(1, true);
  expect(running()).toEqual([0, 1, 2, 3]);
  frames.rest(1, false);
  expect(running()).toEqual([0, 1, 2]);
  frames.release(0);
  expect(running()).toEqual([1, 2, 3]);
  expect(vi.getTimerCount()).toBe(0);
});
