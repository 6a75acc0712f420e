import { expect, it } from 'vitest';

import { ownWords } from '@/foundation/backend/errors';

import { failureMessage, isPlanRefusal, PLAN_REQUIRED } from './failure-words';

it.each([
  ['Folders are a paid feature.', PLAN_REQUIRED],
  ['This needs a PAID PLAN', PLAN_REQUIRED],
  ['You have unpaid plans.', 'You have unpaid plans.'],
  ['Server Error', 'Fallback.'],
  ['Server error in the mail', 'Server error in the mail'],
])('says of %j', (words, expected) => expect(failureMessage(words, 'Fallback.')).toBe(expected));

it('leaves a refusal its own words where plans are not about integrations', () => {
  const refusal = 'More room comes with a paid plan.';
  expect(isPlanRefusal(refusal)).toBe(true);
  expect(ownWords(refusal, 'Fallback.')).toBe(refusal);
});
