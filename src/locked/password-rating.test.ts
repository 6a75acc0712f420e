import { expect, it } from 'vitest';

import { ratePassword } from './password-rating';

it.each([
  ['', 0, 'Too short', 'Use a password you can remember.'],
  ['zzzzzzzzzzzzzzzzzzzzzzzz', 0, 'Easy to guess', 'Use a different password.'],
  ['😀😀😀😀😀😀😀😀😀😀', 0, 'Easy to guess', 'Use a different password.'],
  ['PassWord and 20 more signs!', 0, 'Easy to guess', 'Use a different password.'],
  ['x', 0, 'Too short', 'Use 8 characters or more.'],
  ['aA1!', 1, 'Weak', 'Use 8 characters or more.'],
  ['zAzAzAzA', 1, 'Weak', 'Use a longer password.'],
  ['sixteenlowercase', 2, 'Fair', 'Add a number or a symbol.'],
  ['Nineteen signs 12!x', 3, 'Strong', undefined],
  ['Twenty signs, 12 of!', 4, 'Very strong', undefined],
])('rates %j', (password, score, label, hint) => {
  expect(ratePassword(password)).toEqual({ score, label, hint });
});
