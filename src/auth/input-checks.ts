import { failField, type StepFailure } from './step';

/** The digits of every code that the service sends or an authenticator app shows. */
export const CODE_LENGTH = 6;

const MIN_PASSWORD_LENGTH = 8;

/** What a new password must keep to, as its field says it and as the system's password maker reads it. */
export const PASSWORD_HINT = `At least ${MIN_PASSWORD_LENGTH} characters.`;
export const PASSWORD_RULES = `minlength: ${MIN_PASSWORD_LENGTH};`;

export function checkEmail(text: string): StepFailure | null {
  const email = text.trim();
  if (!email) return failField('identifier', 'Enter your email.');
  if (/\s/.test(email) || !/.@.+\../.test(email)) return failField('identifier', 'Enter a valid email address.');
  return null;
}

export function checkCode(code: string): StepFailure | null {
  if (code.length === CODE_LENGTH && /^[0-9]+$/.test(code)) return null;
  return failField('code', `Enter the ${CODE_LENGTH}-digit code.`);
}

/** Each account has its own form of them. */
export const checkBackupCode = (code: string): StepFailure | null =>
  code ? null : failField('code', 'Enter a backup code.');

export function checkNewPassword(password: string): StepFailure | null {
  if (!password) return failField('password', 'Enter a password.');
  if (password.length >= MIN_PASSWORD_LENGTH) return null;
  return failField('password', `Password must be at least ${MIN_PASSWORD_LENGTH} characters.`);
}
