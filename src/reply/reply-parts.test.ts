/*
 * Checks the spacing and the entrance of reply parts against tables, using bare objects with only
 * the fields the functions read.
 */
import { expect, test } from 'vitest';

import type { PhaseKind } from '@/message/phases';

import { fadesIn, gapAbove, glidesIn, type ReplyPart } from './reply-parts';

const card = (kind: PhaseKind): ReplyPart => ({ type: 'card', phase: { kind } });
const text: ReplyPart = { type: 'text' };
const run: ReplyPart = { type: 'run' };

// Plan cards count as steps just as runs do: two steps give 0, one gives 16, none gives 12.
test.each([
  [run, run, 0],
  [card('plan'), run, 0],
  [run, text, 16],
  [text, card('plan'), 16],
  [card('weather'), text, 12],
  [text, null, 0],
])('%o under %o', (part, above, gap) => {
  expect(gapAbove(part, above)).toBe(gap);
});

// Gliding and fading are settled apart: a plan only fades, python only glides, an image card does
// neither.
test.each([
  [text, false, false],
  [run, false, true],
  [{ type: 'ui' } as const, true, false],
  [{ type: 'field' } as const, true, true],
  [{ type: 'media', media: { kind: 'file' } } as const, true, true],
  [{ type: 'media', media: { kind: 'video' } } as const, true, false],
  [card('weather'), true, true],
  [card('plan'), false, true],
  [card('python'), true, false],
  [card('image'), false, false],
])('%o glides in: %s, fades in: %s', (part, glides, fades) => {
  expect([glidesIn(part), fadesIn(part)]).toEqual([glides, fades]);
});
