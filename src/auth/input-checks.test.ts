import { expect, it } from 'vitest';

import { checkCode, checkEmail, checkNewPassword } from './input-checks';

const INVALID = 'Enter a valid email address.';

it.each([
  [checkEmail, 'a@b.c', null],
  [checkEmail, '  a@b.c \n', null],
  [checkEmail, ' ', 'Enter your email.'],
  [checkEmail, 'a@bc', INVALID],
  [checkEmail, 'a @b.c', INVALID],
  [checkEmail, '@b.c', INVALID],
  [checkEmail, 'a@.c', INVALID],
  [checkEmail, 'a@b.', INVALID],
  [checkCode, '012345', null],
  [checkCode, '01234', 'Enter the 6-digit code.'],
  [checkCode, '0123456', 'Enter the 6-digit code.'],
  [checkCode, '01 345', 'Enter the 6-digit code.'],
  [checkNewPassword, '', 'Enter a password.'],
  [checkNewPassword, '1234567', 'Password must be at least 8 characters.'],
  [checkNewPassword, '12345678', null],
])('%o of %j says %j', (check, text, message) => {
  expect(check(text)?.feedback.message ?? null).toBe(message);
});
