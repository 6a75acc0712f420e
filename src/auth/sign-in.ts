import type { SignInAttempt } from './attempts';
import { BACKUP_CODE_WORDS, isUnanswered, readClerkError, type Overrides } from './error-words';
import { lastRefusalOf, refusalOf } from './existing-session';
import { checkBackupCode, checkCode, checkEmail, checkNewPassword } from './input-checks';
import { activate, needsSecondFactor, proceed, type Challenge, type Factor } from './second-factor';
import { ask, fail, failField, failureOf, type StepResult } from './step';

const NOT_SIGNED_IN = "Couldn't sign you in. Try again.";
const NOT_VERIFIED = "Couldn't verify the code. Try again.";
const NOT_RESET = "Couldn't reset the password. Try again.";
const NOT_SENT = "Couldn't send the code. Try again.";

const PASSWORD_WORDS: Overrides = {
  strategy_for_user_invalid: {
    message: 'This account has no password. Sign in with Google, or reset your password.',
    field: 'password',
  },
};

const RESET_WORDS: Overrides = {
  factor_not_found: {
    message: "This account can't reset a password by email. Try signing in with Google.",
    field: 'identifier',
  },
};

export async function signInWithPassword(
  signIn: SignInAttempt,
  email: string,
  password: string,
): Promise<StepResult<{ challenge: Challenge | null }> | undefined> {
  const refused = checkEmail(email) ?? (password ? null : failField('password', 'Enter your password.'));
  if (refused) return refused;

  return ask(NOT_SIGNED_IN, async () => {
    const { error } = await signIn.password({ identifier: email.trim(), password });
    return error ? refusalOf(error, NOT_SIGNED_IN, email, PASSWORD_WORDS) : proceed(signIn, NOT_SIGNED_IN);
  });
}

const VERIFY = {
  totp: 'verifyTOTP',
  phone_code: 'verifyPhoneCode',
  email_code: 'verifyEmailCode',
  backup_code: 'verifyBackupCode',
} as const;

export async function verifySecondFactor(
  signIn: SignInAttempt,
  factor: Factor | 'backup_code',
  text: string,
): Promise<StepResult | undefined> {
  // The code was accepted, and the connection lost before the person was in.
  if (signIn.status === 'complete') return ask(NOT_VERIFIED, () => activate(signIn, NOT_VERIFIED));
  const code = text.trim();
  const isBackup = factor === 'backup_code';
  const refused = isBackup ? checkBackupCode(code) : checkCode(code);
  if (refused) return refused;

  return ask(NOT_VERIFIED, async () => {
    const { error } = await signIn.mfa[VERIFY[factor]]({ code });
    if (error) return lastRefusalOf(error, NOT_VERIFIED, signIn.identifier, isBackup ? BACKUP_CODE_WORDS : undefined);
    return signIn.status === 'complete' ? activate(signIn, NOT_VERIFIED) : fail(NOT_VERIFIED);
  });
}

export const resendSecondFactorCode = (signIn: SignInAttempt, factor: Factor): Promise<StepResult> =>
  ask(NOT_SENT, async () => {
    const { error } = await (factor === 'phone_code' ? signIn.mfa.sendPhoneCode() : signIn.mfa.sendEmailCode());
    return error ? failureOf(error, NOT_SENT) : { ok: true };
  });

/** Begins a password reset: a fresh attempt for the account, and a code to its address. */
export async function sendResetCode(signIn: SignInAttempt, email: string): Promise<StepResult | undefined> {
  const refused = checkEmail(email);
  if (refused) return refused;

  return ask(NOT_SENT, async () => {
    const { error } = await signIn.create({ identifier: email.trim() });
    return error ? refusalOf(error, NOT_SENT, email) : emailResetCode(signIn);
  });
}

export const resendResetCode = (signIn: SignInAttempt) => ask(NOT_SENT, () => emailResetCode(signIn));

async function emailResetCode(signIn: SignInAttempt): Promise<StepResult> {
  const { error } = await signIn.resetPasswordEmailCode.sendCode();
  return error ? failureOf(error, NOT_SENT, RESET_WORDS) : { ok: true };
}

/** Whether an error says what the person can mend: the connection, the code or the password. */
const isPlain = (error: unknown) => isUnanswered(error) || readClerkError(error, '').field !== undefined;

export async function resetPassword(
  signIn: SignInAttempt,
  text: string,
  password: string,
): Promise<StepResult<{ challenge: Challenge | null }> | undefined> {
  // The password is set already, and the person came back from the second factor or was cut off before they were in.
  if (signIn.status === 'complete' || needsSecondFactor(signIn)) return ask(NOT_RESET, () => proceed(signIn, NOT_RESET));
  const code = text.trim();
  // After a refused password the service still holds the code for accepted, and would refuse it a second time.
  const codeAccepted = signIn.status === 'needs_new_password';
  const refused = (codeAccepted ? null : checkCode(code)) ?? checkNewPassword(password);
  if (refused) return refused;

  return ask(NOT_RESET, async () => {
    const { verifyCode, submitPassword } = signIn.resetPasswordEmailCode;
    const refusal = codeAccepted ? null : (await verifyCode({ code })).error;
    // If the answer to a former try was lost, the service takes the code no second time, but the password.
    if (refusal && isPlain(refusal)) return failureOf(refusal, NOT_RESET);
    const { error } = await submitPassword({ password });
    if (!error) return proceed(signIn, NOT_RESET);
    return lastRefusalOf(refusal && !isPlain(error) ? refusal : error, NOT_RESET, signIn.identifier);
  });
}
