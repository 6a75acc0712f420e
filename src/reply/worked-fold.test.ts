/*
 * Checks what a finished reply folds away, where its answer begins and what the row says. The
 * cases run through the real render plan or call the functions directly, with phases placed by
 * their offset in the text.
 */
import { expect, test } from 'vitest';

import type { Phase } from '@/message/phases';

import { buildRenderPlan } from './render-plan';
import { answerStart, foldWork, workedLabel } from './worked-fold';

/**
 * A phase without an offset counts as standing at the end of the text.
 */
const at = (contentOffset?: number, kind = 'search') => ({ kind, contentOffset }) as Phase;

/** What folds of a reply, as keys. */
function foldedKeys(content: string, phases: Phase[], status = 'complete') {
  const plan = buildRenderPlan(content, phases);
  // No fold at all also gives an empty list, so the cases below do not tell the two apart.
  return [...(foldWork(plan, { content, phases, status, durationMs: undefined, messageId: '' })?.keys ?? [])];
}

// The first sentence with its space is 12 characters long, so a step at 12 stands right before the
// answer. Runs fold even behind the answer, text only before it. A single item is too little to
// fold.
test.each<[string, string, Phase[], string | undefined, string[]]>([
  ['steps and the words between them', 'Let me see. The answer.', [at(0), at(12)], 'complete', ['run-0', 'text-0', 'run-1']],
  ['steps behind the answer', 'Let me see. The answer.', [at(12), at()], 'stopped', ['text-0', 'run-0', 'run-1']],
  ['a failed reply', 'Let me see. The answer.', [at(0), at(12)], 'error', []],
  ['a reply without steps', 'The answer.', [], 'complete', []],
  ['a single step', 'The answer.', [at(0)], 'complete', []],
  ['work without an answer', '', [at(0), at(0, 'steer'), at(0)], 'complete', []],
])('of %s', (_, content, phases, status, keys) => {
  expect(foldedKeys(content, phases, status)).toEqual(keys);
});

/**
 * Gives exactly `length` characters, beginning with a letter and ending in a full stop, so
 * trimming does not change the length that is compared.
 */
const words = (length: number) => 'ab '.repeat(length).slice(0, length - 1) + '.';

// The longer text needs 180 characters and 1.5 times the remark: 180 falls short of 1.5 × 121 =
// 181.5, while 400 is enough for 1.5 × 260 = 390.
test.each([
  ['a short remark gives way to a long text', words(400), words(60), 1, true],
  ['but not to one that is little longer', words(180), words(121), 1, false],
  ['nor to a short one', words(179), words(20), 1, false],
  ['the longest remark', words(400), words(260), 1, true],
  ['is longer than that', words(400), words(261), 1, false],
  ['many steps lie between', words(400), words(60), 5, false],
  ['a list is an answer', words(400), '- one\n- two', 1, false],
  ['so is a table', words(400), '| a |', 1, false],
])('%s', (_, lead, remark, steps, givesWay) => {
  const phases = Array.from({ length: steps }, () => at(lead.length));
  expect(answerStart(lead + remark, phases)).toBe(givesWay ? 0 : lead.length);
});

test('what belongs to an answer leaves the words before it in view', () => {
  const lesson = [words(300), words(200), words(400)];
  const places = [300, 500].flatMap((offset) => [at(offset, 'chart'), at(offset, 'html'), at(offset, 'question')]);
  const saved = { ...at(300, 'memory'), op: 'save' } as Phase;
  // Only the step at 0 divides the text here, so all 900 characters are one stretch. The search
  // added below cuts at 300, and the 600 characters after it are too long for a remark.
  expect(answerStart(lesson.join(''), [at(0), ...places, saved])).toBe(0);
  expect(answerStart(lesson.join(''), [at(0), ...places, at(300)])).toBe(300);
});

// The hash of "abc" is 96354, and 96354 modulo 14 is 6, the place of "Puttered". The last id
// hashes to the lowest 32-bit integer, whose absolute value is still a valid positive number here.
test('the same reply always has the same verb', () => {
  expect([workedLabel(72_000), workedLabel(12_000, 'abc'), workedLabel(undefined, 'polygenelubricants')]).toEqual([
    'Worked for 1m 12s',
    'Puttered for 12s',
    'Tinkered',
  ]);
});
