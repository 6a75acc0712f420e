import type { SignInAttempt } from './attempts';
import { fail, failureOf, type StepResult } from './step';

export const FACTORS = ['totp', 'phone_code', 'email_code'] as const;

/** An authenticator app's code, or one sent by text message or by e-mail. */
export type Factor = (typeof FACTORS)[number];

/** The second factor that a sign-in must still pass. */
export interface Challenge {
  factor: Factor;
  /** The masked number or address that the code went to. */
  destination: string | null;
}

/** Makes the session of a finished attempt the active one. */
export async function activate(attempt: Pick<SignInAttempt, 'finalize'>, fallback: string): Promise<StepResult> {
  const { error } = await attempt.finalize();
  return error ? failureOf(error, fallback) : { ok: true };
}

type PassedAttempt = Pick<SignInAttempt, 'status' | 'supportedSecondFactors' | 'mfa' | 'finalize'>;

export const needsSecondFactor = ({ status }: Pick<SignInAttempt, 'status'>) =>
  status === 'needs_second_factor' || status === 'needs_client_trust';

/** Goes on from an accepted first factor: into the app, or to the second factor that asks least of the person. */
export async function proceed(
  attempt: PassedAttempt,
  fallback: string,
): Promise<StepResult<{ challenge: Challenge | null }>> {
  if (attempt.status === 'complete') {
    const activated = await activate(attempt, fallback);
    return activated.ok ? { ok: true, challenge: null } : activated;
  }
  if (!needsSecondFactor(attempt)) return fail(fallback);

  const supports = (factor: Factor) => attempt.supportedSecondFactors.some(({ strategy }) => strategy === factor);
  const challenge = (factor: Factor) => ({
    ok: true as const,
    challenge: { factor, destination: destinationOf(attempt, factor) },
  });

  if (supports('totp')) return challenge('totp');
  if (supports('phone_code')) {
    const { error } = await attempt.mfa.sendPhoneCode();
    return error ? failureOf(error, "Couldn't send a code to your phone. Try again.") : challenge('phone_code');
  }
  if (supports('email_code')) {
    const { error } = await attempt.mfa.sendEmailCode();
    return error ? failureOf(error, "Couldn't send a code to your email. Try again.") : challenge('email_code');
  }
  return fail("This account uses a verification method the app doesn't support. Sign in on the web instead.");
}

function destinationOf(attempt: Pick<SignInAttempt, 'supportedSecondFactors'>, strategy: string) {
  const factor = attempt.supportedSecondFactors.find((supported) => supported.strategy === strategy);
  return (factor && 'safeIdentifier' in factor && factor.safeIdentifier) || null;
}

/** The way back from a backup code. Factors without one offer no backup codes. */
export const BACK_TO_FACTOR: Record<Factor, string | null> = {
  totp: 'Use your authenticator app',
  phone_code: 'Use a code sent to your phone',
  email_code: null,
};
