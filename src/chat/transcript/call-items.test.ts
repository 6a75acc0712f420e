import { expect, test } from 'vitest';

import type { DrawnRow } from '@/thread-data/merge-rows';

import { callLength, callStart, callTranscript, transcriptItems } from './call-items';

const SECOND = 1000;
const MINUTE = 60 * SECOND;

/** "u" and "a" are said in a call by the person and the assistant; "U" and "A" are written. */
function row(who: string, time: number, content = who): DrawnRow {
  const key = `${who}${time / SECOND}`;
  const common = { id: key, content, createdAt: time, ...(who === who.toLowerCase() && { voice: true as const }) };
  const message = who.toLowerCase() === 'u' ? { ...common, role: 'user' as const } : { ...common, role: 'assistant' as const, phases: [] };
  return { key, message, streamId: null };
}

const outline = (...rows: DrawnRow[]) =>
  transcriptItems(rows).map((item) => (item.kind === 'row' ? item.index : [item.rows.length, item.length]));

test('stretches of a call share its length, and a pause or a written message ends it', () => {
  expect(outline(row('u', 0), row('a', 5 * MINUTE), row('u', 16 * MINUTE))).toEqual([
    [2, '5 min'],
    [1, 'Under a minute'],
  ]);
  expect(outline(row('u', 0), row('A', MINUTE), row('a', 4 * MINUTE), row('u', 5 * MINUTE))).toEqual([
    [1, '5 min'],
    1,
    [2, undefined],
  ]);
  expect(outline(row('u', 0), row('U', MINUTE), row('u', 2 * MINUTE))).toEqual([
    [1, 'Under a minute'],
    1,
    [1, 'Under a minute'],
  ]);
});

test.each([
  [59_999, 'Under a minute'],
  [89 * SECOND, '1 min'],
  [90 * SECOND, '2 min'],
  [59 * MINUTE + 40 * SECOND, '1 hr'],
  [125 * MINUTE, '2 hr 5 min'],
])('%d ms are "%s"', (lasted, words) => {
  expect(callLength([row('u', 1000), row('a', 1000 + lasted)])).toBe(words);
});

test('no call is cut', () => {
  const rows = [row('U', 0), row('u', 1), row('a', 2), row('u', 3), row('A', 4)];
  expect([0, 1, 3, 4, 5].map((index) => callStart(rows, index))).toEqual([0, 1, 1, 4, 5]);
});

test('a copied call names who spoke and leaves out silence', () => {
  expect(callTranscript([row('u', 0, ' Hi '), row('a', 1, ' '), row('a', 2, 'Hello')])).toBe('You: Hi\n\nKorvu: Hello');
});
