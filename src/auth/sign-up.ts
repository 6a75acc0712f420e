/*
 * Creates an account with a password and proves its email address. `signUpWithPassword` either
 * activates a complete account at once or has a code sent, which `verifyEmailCode` then takes and
 * `resendEmailCode` asks for again. They work on the same `signUp` object, whose `status` decides
 * what comes next.
 */
import type { SignUpAttempt } from './attempts';
import { lastRefusalOf, refusalOf } from './existing-session';
import { checkCode, checkEmail, checkNewPassword } from './input-checks';
import { activate } from './second-factor';
import { ask, fail, failureOf, type StepResult } from './step';

const NOT_CREATED = "Couldn't create your account. Try again.";
const NOT_VERIFIED = "Couldn't verify your email. Try again.";
const NOT_SENT = "Couldn't send the code. Try again.";

/** `verifyEmail` tells whether a code is on its way that the new account must still answer with. */
export async function signUpWithPassword(
  signUp: SignUpAttempt,
  email: string,
  password: string,
): Promise<StepResult<{ verifyEmail: boolean }> | undefined> {
  // With both inputs wrong only the email's failure is told, and the service isn't asked.
  const refused = checkEmail(email) ?? checkNewPassword(password);
  if (refused) return refused;

  return ask(NOT_CREATED, async () => {
    const { error } = await signUp.create({ emailAddress: email.trim(), password });
    if (error) return refusalOf(error, NOT_CREATED, email);
    // Must be read after `create`, which settles it: 'complete' gives `verifyEmail: false`, while
    // 'missing_requirements' has a code sent and gives true.
    const isComplete = signUp.status === 'complete';
    const next = isComplete ? await activate(signUp, NOT_CREATED) : await emailCode(signUp);
    return next.ok ? { ok: true, verifyEmail: !isComplete } : next;
  });
}

/**
 * Once the status is 'complete', a repeated call only activates the account and ignores `text`, as
 * an accepted code need not be entered again.
 */
export async function verifyEmailCode(signUp: SignUpAttempt, text: string): Promise<StepResult | undefined> {
  // The code was accepted, and the connection lost before the person was in.
  if (signUp.status === 'complete') return ask(NOT_VERIFIED, () => activate(signUp, NOT_VERIFIED));
  const code = text.trim();
  const refused = checkCode(code);
  if (refused) return refused;

  return ask(NOT_VERIFIED, async () => {
    const { error } = await signUp.verifications.verifyEmailCode({ code });
    if (error) return lastRefusalOf(error, NOT_VERIFIED, signUp.emailAddress);
    if (signUp.status === 'complete') return activate(signUp, NOT_VERIFIED);
    return fail(
      "Your email is verified, but the account needs details the app doesn't ask for. Finish signing up on the web.",
    );
  });
}

export const resendEmailCode = (signUp: SignUpAttempt) => ask(NOT_SENT, () => emailCode(signUp));

/**
 * A returned error falls back on NOT_SENT here. A thrown one goes to the surrounding `ask`, whose
 * fallback is NOT_CREATED during sign-up.
 */
async function emailCode(signUp: SignUpAttempt): Promise<StepResult> {
  const { error } = await signUp.verifications.sendEmailCode();
  return error ? failureOf(error, NOT_SENT) : { ok: true };
}
