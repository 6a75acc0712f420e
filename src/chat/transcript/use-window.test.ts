/*
 * Draws the window hooks with no list around them and reads off the index of the first drawn row.
 * `open` calls useWindow and useWindowUpkeep in one drawing, as a list does, with fixed answers in
 * place of the scrolling. A test then changes the rows through `draw` or asks through `request`.
 * Some changes show at once, others come by timers or idle moments and are waited for.
 */
import { renderHook } from '@testing-library/react';
import { Platform } from 'react-native';
import { expect, it, onTestFinished, vi } from 'vitest';

import { whenIdle } from '@/platform/idle';
import { createViewport } from '@/reply/viewport';
import type { DrawnRow } from '@/thread-data/merge-rows';

import { useWindow, useWindowUpkeep } from './use-window';

/**
 * An empty typed row weighs 300, so 27 of them fill the budget of 8000, as 26 make just 7800. The
 * key is the index, so '84' names row 84.
 */
const rowsOf = (count: number, voice?: true): DrawnRow[] =>
  Array.from({ length: count }, (_, index) => ({
    key: String(index),
    message: { id: String(index), role: 'user', content: '', createdAt: 0, ...(voice && { voice }) },
    streamId: null,
  }));

function open(rows: DrawnRow[], { opensHidden = false, followsEnd = true, rests = true } = {}) {
  const letGo = vi.fn();
  const viewport = createViewport();
  const badges: boolean[] = [];
  const { result, rerender } = renderHook(
    (props: { rows: DrawnRow[]; placed: boolean; isShort: boolean; rested?: string }) => {
      const window = useWindow({ rows: props.rows, opensHidden, viewport });
      useWindowUpkeep(window, { rested: null, ...props, followingEnd: () => followsEnd, returns: 0, restsBelowAnchor: () => rests, letGo });
      badges.push(window.indicator.mounted);
      return window;
    },
    { initialProps: { rows, placed: false, isShort: false } },
  );
  // `rested` is left out when not given: as undefined it would replace the null above and pass the
  // upkeep's `!== null` check.
  const draw = (next: DrawnRow[], isShort = false, rested?: string) =>
    rerender({ rows: next, placed: true, isShort, ...(rested && { rested }) });
  return { start: () => result.current.start, request: () => result.current.request?.(), draw, badges, letGo };
}

it('fills up without a word once a list that opened unseen has its place', async () => {
  const rows = rowsOf(40);
  const { start, draw, badges } = open(rows, { opensHidden: true });
  // Nine rows of 300 reach the opening budget of 2700, and 40 - 9 = 31.
  expect(start()).toBe(31);
  draw(rows);
  await vi.waitFor(() => expect(start()).toBe(13));
  expect(badges).not.toContain(true);
});

it('brings a whole window of earlier rows for each request, and none when there are none', async () => {
  const { start, request } = open(rowsOf(60), { followsEnd: false });
  for (const next of [6, 0]) {
    request();
    await vi.waitFor(() => expect(start()).toBe(next));
  }
  request();
  expect(start()).toBe(0);
});

it('draws a call whole, however many rows it has', () => {
  // The limit of 30 rows alone would begin at 5, in the midst of the call.
  expect(open(rowsOf(35, true)).start()).toBe(0);
});

it('lets go of old rows as new ones arrive at the end', () => {
  const { start, draw } = open(rowsOf(27));
  draw(rowsOf(30));
  expect(start()).toBe(0);
  // 30 rows are still allowed, 31 are not, and then 27 stay: 31 - 27 = 4.
  draw(rowsOf(31));
  expect(start()).toBe(4);
});

it.each([
  { rests: true, first: 57 },
  { rests: false, first: 13 },
])('lets go of old rows once above a message that has come to rest at the top: $rests', async ({ rests, first }) => {
  const { start, draw, letGo } = open(rowsOf(40), { followsEnd: false, rests });
  for (const count of [60, 86]) draw(rowsOf(count));
  expect(start()).toBe(13);
  // Row 13 lies above 84 - 30 = 54, so the window shrinks to begin at 84 - 27 = 57.
  draw(rowsOf(86), false, '84');
  await vi.waitFor(() => expect(start()).toBe(first));
  expect(letGo).toHaveBeenCalledTimes(rests ? 1 : 0);
});

it('keeps old rows on Android, where others would show for a moment', async () => {
  const { OS } = Platform;
  onTestFinished(() => void (Platform.OS = OS));
  Platform.OS = 'android';
  const { start, draw, letGo } = open(rowsOf(27));
  for (const count of [31, 86]) draw(rowsOf(count));
  draw(rowsOf(86), false, '84');
  await new Promise<void>((resolve) => void whenIdle(resolve));
  expect([start(), letGo.mock.calls.length]).toEqual([0, 0]);
});

it('fills up from above when the thread has lost its end', () => {
  const { start, draw } = open(rowsOf(60));
  expect(start()).toBe(33);
  // The old start, 33, lies past the 30 rows left and would draw none.
  draw(rowsOf(30));
  expect(start()).toBe(3);
});

it('reaches up until the screen is full, and keeps what fills it until enough has come', async () => {
  const rows = rowsOf(60);
  const { start, draw } = open(rows);
  expect(start()).toBe(33);
  // Two reaches, 33 to 6 and 6 to 0. Rows may go again at 60 + 30 = 90.
  draw(rows, true);
  await vi.waitFor(() => expect(start()).toBe(0));
  for (const [count, first] of [
    [60, 0],
    [62, 0],
    [90, 63],
  ] as const) {
    draw(rowsOf(count));
    expect(start()).toBe(first);
  }
});
