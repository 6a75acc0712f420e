import { expect, it } from 'vitest';

import { amountProblem, cleanAmount, WHOLE_DOLLARS } from './top-up';

it.each([
  ['5', '5', null],
  ['12a', '12', null],
  ['500', '500', null],
  [' 25 USD', '25', null],
  ['', '', 'Enter at least $5.'],
  ['4', '4', 'Enter at least $5.'],
  ['501', '501', 'Enter $500 or less.'],
  ['1,000', '1000', 'Enter $500 or less.'],
  ['٢٥', '25', null],
  ['５０', '50', null],
  ['1’000 €', '1000', 'Enter $500 or less.'],
  ['$1,000,000', '1000', 'Enter $500 or less.'],
  ['US$20', '20', null],
  ['20 $US', '20', null],
  ['US$20.00', '20.00', null],
  ['500,00 $', '500,00', null],
  ['\u200f٢٠٫٠٠ US$', '20٫00', null],
  ['5.', '5.', null],
  // None of these may end as another amount than was meant.
  ['5.50', '5.50', WHOLE_DOLLARS],
  ['5.000', '5.000', WHOLE_DOLLARS],
  ['100,50', '100,50', WHOLE_DOLLARS],
  ['5 00', '5 00', WHOLE_DOLLARS],
  ['100 50', '100 50', WHOLE_DOLLARS],
  ['5’00', '5’00', WHOLE_DOLLARS],
  ['5$00', '5$00', WHOLE_DOLLARS],
  ['$.50', '.50', WHOLE_DOLLARS],
])('takes "%s" for "%s"', (typed, kept, problem) => {
  expect(cleanAmount(typed)).toBe(kept);
  expect(amountProblem(kept)).toBe(problem);
});
