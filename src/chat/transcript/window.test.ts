/*
 * Checks the arithmetic of the window on made-up rows, without drawing them. The rows are built
 * from known weights, so that each expected start can be worked out by hand from the budgets and
 * the limits on the number of rows.
 */
import { expect, it, test } from 'vitest';

import { toPhase } from '@/message/phases';
import type { DrawnRow } from '@/thread-data/merge-rows';

import { chunkStart, rowWeight, windowAfterArrivals, windowStart } from './window';

const reply = (content = '', phases: object[] = []): DrawnRow => ({
  key: '',
  message: { id: '', role: 'assistant', content, createdAt: 0, phases: phases.map((phase) => toPhase(phase, '', 0)!) },
  streamId: null,
});
const spoken = (): DrawnRow => ({ key: '', message: { id: '', role: 'user', content: '', createdAt: 0, voice: true }, streamId: null });
const many = (count: number, row: DrawnRow) => Array.from({ length: count }, () => row);
/**
 * Weighs 300 + 9700 = 10000, more than a full window by itself.
 */
const heavy = reply('x'.repeat(9700));

test('a row weighs what it takes to draw', () => {
  const file = { id: '', name: '', size: 1, type: '' };
  const sent: DrawnRow = { ...spoken(), message: { id: '', role: 'user', content: 'four', createdAt: 0, attachments: [file, file] } };
  expect(rowWeight(sent)).toBe(300 + 4 + 2 * 500);
  expect(rowWeight(spoken())).toBe(40);
  // An image search is light here because it is quiet. The one below isn't, and weighs 900.
  const light = [{ kind: 'thought' }, { kind: 'imageSearch', quiet: true }, { kind: 'python' }];
  expect(rowWeight(reply('', light))).toBe(300 + 3 * 80);
  expect(rowWeight(reply('', [{ kind: 'imageSearch' }, { kind: 'weather' }]))).toBe(300 + 2 * 900);
});

// One heavy row already goes over the budget, but two are the least that a window holds. Spoken
// rows weigh 40, so 30 of them come to 1200 and the number of rows is what stops them.
it.each([
  ['one row', [reply()], 0],
  ['short rows up to the budget', many(40, reply()), 13],
  ['two heavy rows', [...many(5, reply()), heavy, heavy], 5],
  ['no more than 30 rows', many(35, spoken()), 5],
  ['nothing', [], 0],
])('the window holds %s', (_what, rows, start) => expect(windowStart(rows, rows.length)).toBe(start));

test('it grows by a chunk, or a whole heavy row, down to its floor', () => {
  const rows = [...many(5, reply()), heavy, ...many(5, reply())];
  // From 11, three rows of 300 pass the chunk's 700. From 6, the heavy row is enough alone. The
  // last two are stopped by the floor.
  expect([chunkStart(rows, 11, 0), chunkStart(rows, 6, 0), chunkStart(rows, 5, 4), chunkStart(rows, 4, 4)]).toEqual([8, 5, 4, 4]);
});

test('it lets go of rows at the top only at the end, and only when they are too many', () => {
  const rows = many(40, reply());
  expect(windowAfterArrivals(rows, 5, true)).toBe(13);
  expect(windowAfterArrivals(rows, 5, false)).toBe(5);
  // 30 rows are still allowed, so the start stays at 10, though a new window would begin at 13.
  expect(windowAfterArrivals(rows, 10, true)).toBe(10);
});
