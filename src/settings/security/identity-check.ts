import type { SessionResource, SessionVerificationLevel, SessionVerificationResource } from '@clerk/expo/types';

import { BACKUP_CODE_WORDS } from '@/auth/error-words';
import { checkBackupCode, checkCode } from '@/auth/input-checks';
import { ask, fail, failField, failureOf, type Feedback, type StepFailure, type StepResult } from '@/auth/step';

/** What the person is asked for to show that it is them. */
export type CheckMethod =
  | { kind: 'password' }
  | {
      kind: 'code';
      step: 'first' | 'second';
      strategy: 'email_code' | 'phone_code' | 'totp';
      /** The masked address or number that the code went to. */
      destination: string | null;
      /** The id of that address or number. */
      factorId?: string;
      /** A backup code does as well: the person may have lost what the codes come to. */
      orBackup?: boolean;
    }
  /** A backup code in place of the other one. */
  | { kind: 'backup'; instead: CodeMethod };

export type CodeMethod = Extract<CheckMethod, { kind: 'code' }>;

export type CheckStep =
  | { ok: true; done: true }
  /** With a problem, the code for the method has not been sent. */
  | { ok: true; done: false; method: CheckMethod; problem?: Feedback }
  /** After the last factor that the service would take, only a new check leads on. */
  | (StepFailure & { isOver?: boolean });

export type CheckedSession = Pick<
  SessionResource,
  | 'startVerification'
  | 'prepareFirstFactorVerification'
  | 'attemptFirstFactorVerification'
  | 'prepareSecondFactorVerification'
  | 'attemptSecondFactorVerification'
>;

const NO_WAY = "This account can't be confirmed in the app. Sign out, sign back in, then try again.";
const NOT_SENT = "Couldn't send the code. Try again.";

/** The method that asks least of the person, or none that the app supports. */
function methodFor(record: SessionVerificationResource): CheckMethod | undefined {
  if (record.status === 'needs_first_factor') {
    const factors = record.supportedFirstFactors ?? [];
    if (factors.some(({ strategy }) => strategy === 'password')) return { kind: 'password' };
    for (const factor of factors) {
      if (factor.strategy !== 'email_code' && factor.strategy !== 'phone_code') continue;
      const factorId = factor.strategy === 'email_code' ? factor.emailAddressId : factor.phoneNumberId;
      return { kind: 'code', step: 'first', strategy: factor.strategy, destination: factor.safeIdentifier || null, factorId };
    }
    return undefined;
  }
  const factors = record.supportedSecondFactors ?? [];
  const orBackup = factors.some(({ strategy }) => strategy === 'backup_code');
  if (factors.some(({ strategy }) => strategy === 'totp')) {
    return { kind: 'code', step: 'second', strategy: 'totp', destination: null, orBackup };
  }
  for (const factor of factors) {
    if (factor.strategy !== 'phone_code') continue;
    const { strategy, safeIdentifier, phoneNumberId: factorId } = factor;
    return { kind: 'code', step: 'second', strategy, destination: safeIdentifier || null, factorId, orBackup };
  }
  return undefined;
}

/** Sends the code that a method asks for. An authenticator app makes its own. */
async function sendCode(session: CheckedSession, { step, strategy, factorId = '' }: CodeMethod): Promise<void> {
  if (strategy === 'totp') return;
  if (step === 'second') {
    await session.prepareSecondFactorVerification({ strategy: 'phone_code', phoneNumberId: factorId });
  } else if (strategy === 'email_code') {
    await session.prepareFirstFactorVerification({ strategy, emailAddressId: factorId });
  } else {
    await session.prepareFirstFactorVerification({ strategy, phoneNumberId: factorId });
  }
}

/** Asks the service for a check, and the person for the first thing that it wants. */
export const beginCheck = (session: CheckedSession, level: string): Promise<CheckStep> =>
  ask<CheckStep>("Couldn't start the check. Try again.", async () => {
    const record = await session.startVerification({ level: level as SessionVerificationLevel });
    if (record.status === 'complete') return { ok: true, done: true };
    const method = methodFor(record);
    if (!method) return fail(NO_WAY);
    if (method.kind === 'code') await sendCode(session, method);
    return { ok: true, done: false, method };
  });

/** Hands an answer in. The service may want another one after it. */
export async function answerCheck(session: CheckedSession, method: CheckMethod, typed: string): Promise<CheckStep> {
  const problem = problemOf(method, typed);
  if (problem) return problem;

  let record: SessionVerificationResource;
  try {
    record = await attempt(session, method, typed);
  } catch (error) {
    return failureOf(error, "Couldn't confirm it's you. Try again.", method.kind === 'backup' ? BACKUP_CODE_WORDS : undefined);
  }
  if (record.status === 'complete') return { ok: true, done: true };
  // From here on this factor is behind the person: the service would refuse to take it again.
  const next = methodFor(record);
  if (!next) return { ...fail(NO_WAY), isOver: true };
  try {
    if (next.kind === 'code') await sendCode(session, next);
    return { ok: true, done: false, method: next };
  } catch (error) {
    return { ok: true, done: false, method: next, problem: { ...failureOf(error, NOT_SENT).feedback, field: null } };
  }
}

/** What is wrong with an answer before anybody has looked at it. */
function problemOf({ kind }: CheckMethod, typed: string): StepFailure | null {
  if (kind === 'password') return typed ? null : failField('password', 'Enter your password.');
  return kind === 'backup' ? checkBackupCode(typed.trim()) : checkCode(typed.trim());
}

function attempt(session: CheckedSession, method: CheckMethod, typed: string) {
  if (method.kind === 'password') return session.attemptFirstFactorVerification({ strategy: 'password', password: typed });
  const code = typed.trim();
  if (method.kind === 'backup') return session.attemptSecondFactorVerification({ strategy: 'backup_code', code });
  const { step, strategy } = method;
  if (step === 'second') {
    return session.attemptSecondFactorVerification({ strategy: strategy === 'totp' ? 'totp' : 'phone_code', code });
  }
  return session.attemptFirstFactorVerification({ strategy: strategy === 'email_code' ? 'email_code' : 'phone_code', code });
}

export const resendCheckCode = (session: CheckedSession, method: CodeMethod): Promise<StepResult> =>
  ask<StepResult>(NOT_SENT, async () => {
    await sendCode(session, method);
    return { ok: true };
  });
