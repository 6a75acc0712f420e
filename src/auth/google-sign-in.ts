import type { useSSO } from '@clerk/expo/experimental';

import { refusalOf } from './existing-session';
import { needsSecondFactor, proceed, type Challenge } from './second-factor';
import { ask, fail, type StepResult } from './step';

const NOT_SIGNED_IN = "Couldn't sign you in with Google. Try again.";

/**
 * Signs in through Google's pages in a browser session. The kit makes the new session the active one. Someone who
 * closes the browser has changed their mind: that gives no result.
 */
export async function signInWithGoogle(
  startBrowserSignIn: ReturnType<typeof useSSO>['startSSOFlow'],
): Promise<StepResult<{ challenge: Challenge | null }> | undefined> {
  try {
    const { createdSessionId, authSessionResult, signIn } = await startBrowserSignIn({ strategy: 'oauth_google' });
    if (createdSessionId) return { ok: true, challenge: null };
    if (authSessionResult && authSessionResult.type !== 'success') return undefined;
    if (signIn?.createdSessionId || signIn?.existingSession) return { ok: true, challenge: null };
    if (signIn && needsSecondFactor(signIn)) return await proceed(signIn, NOT_SIGNED_IN);
    return fail(NOT_SIGNED_IN);
  } catch (error) {
    return ask(NOT_SIGNED_IN, () => refusalOf(error, NOT_SIGNED_IN, null));
  }
}
