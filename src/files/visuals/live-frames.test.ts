import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { createLiveFrames } from './live-frames';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** Cards of 300 points, one below the other, seen through a window of 700. */
function start(count: number) {
  let scrolled = 0;
  const frames = createLiveFrames(() => 700);
  const cards = Array.from({ length: count }, (_, card) => card);
  for (const card of cards) frames.claim(card, () => ({ top: card * 300 - scrolled, bottom: (card + 1) * 300 - scrolled }));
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
