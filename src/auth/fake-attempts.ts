import { ClerkAPIResponseError } from '@clerk/shared/error';

import type { SignInAttempt, SignUpAttempt } from './attempts';

/** How the service answers one operation of an attempt. */
export interface Answer {
  error?: unknown;
  throws?: unknown;
  /** The attempt's status from then on. */
  status?: string;
}

interface Start {
  status?: string;
  factors?: { strategy: string; safeIdentifier?: string }[];
  answers?: Record<string, Answer>;
}

/** For tests: attempts that answer as told and note what they were asked, in order. */
export function fakeAttempts({ status = 'needs_identifier', factors = [], answers = {} }: Start = {}) {
  const calls: unknown[][] = [];
  const attempt = { id: 'attempt', status, identifier: 'ada@korvu.app', supportedSecondFactors: factors };

  const operation = (name: string) => async (params?: unknown) => {
    calls.push(params === undefined ? [name] : [name, params]);
    const { error = null, throws, status: next } = answers[name] ?? {};
    if (throws) throw throws;
    if (next) attempt.status = next;
    return { error };
  };
  const operations = (...names: string[]) => Object.fromEntries(names.map((name) => [name, operation(name)]));

  Object.assign(attempt, operations('create', 'password', 'finalize', 'reset'), {
    resetPasswordEmailCode: operations('sendCode', 'verifyCode', 'submitPassword'),
    mfa: operations(
      'sendPhoneCode',
      'sendEmailCode',
      'verifyTOTP',
      'verifyPhoneCode',
      'verifyEmailCode',
      'verifyBackupCode',
    ),
    verifications: operations('sendEmailCode', 'verifyEmailCode'),
  });
  return {
    calls,
    attempt,
    signIn: attempt as unknown as SignInAttempt,
    signUp: attempt as unknown as SignUpAttempt,
  };
}

/** An error as the kit makes it from the service's answer. */
export const serviceError = (code: string, param_name?: string) =>
  new ClerkAPIResponseError('Refused', {
    data: [{ code, message: 'Refused', ...(param_name && { meta: { param_name } }) }],
    status: 422,
  });
