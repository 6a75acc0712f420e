/*
 * Checks how the items of a reply become the entries of its log, with their labels, times and
 * summary, and which part of the joining line runs past each entry.
 */
import { expect, it } from 'vitest';

import type { Phase } from '@/message/phases';

import type { RenderItem } from '../render-item';
import { clockTime, railParts, workLog, workSummary } from './log-entries';

const run = (key: string, ...phases: Phase[]): RenderItem => ({ type: 'run', key, phases, live: false });
const note = (key: string, text: string): RenderItem => ({ type: 'text', key, text, start: 0 });
const search: Phase = { kind: 'search', sources: 1 };
const thought: Phase = { kind: 'thought', durationMs: 2400 };

it('lists steps and notes in order, with thoughts taken together', () => {
  // The blank note is dropped and the other is trimmed. The two thoughts add up to 4800 ms, which
  // rounds to 5 seconds.
  const work = [note('a', ' \n'), note('b', ' Hello\n'), run('c', thought, thought, search), note('d', 'Well.')];
  expect(workLog(work).map((entry) => (entry.type === 'note' ? entry.text : [entry.label, entry.time]))).toEqual([
    'Hello',
    ['Thought', '0:05'],
    ['Searched the web', null],
    'Well.',
  ]);
  expect([workSummary(work), workSummary([note('a', 'Hello')])]).toEqual(['Thought for 5 seconds and searched the web', 'Notes']);
});

// Notes outside the first and last step get no line. A single step is both first and last, so it
// gets none either.
it.each([
  ['none start through end none', [note('a', 'a'), run('b', search), note('c', 'c'), run('d', search), note('e', 'e')]],
  ['none none none', [note('a', 'a'), run('b', search), note('c', 'c')]],
  ['none', [note('a', 'a')]],
])('joins the steps: %s', (parts, work) => {
  expect(railParts(workLog(work)).join(' ')).toBe(parts);
});

// 400 ms round to 0 and are lifted to 1 second. Minutes run on past the hour: 3725 seconds are 62
// × 60 + 5.
it.each([
  [400, '0:01'],
  [59_500, '1:00'],
  [3_725_000, '62:05'],
])('%d ms are %s', (ms, time) => {
  expect(clockTime(ms)).toBe(time);
});
