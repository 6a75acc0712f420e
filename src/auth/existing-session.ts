import { getClerkInstance } from '@clerk/expo';

import { clerkErrorCode, type Overrides } from './error-words';
import { failureOf, type StepFailure } from './step';

/** The service refuses to sign anybody in where somebody is signed in already. */
const SIGNED_IN = new Set(['session_exists', 'identifier_already_signed_in']);

/**
 * Why the service refused a step. If it holds a session for this device, that one becomes the active one and there is no
 * failure to tell of: the connection was lost at the end of signing in, or another tab has done it.
 */
export async function refusalOf(
  error: unknown,
  fallback: string,
  overrides?: Overrides,
): Promise<StepFailure | undefined> {
  if (!SIGNED_IN.has(clerkErrorCode(error) ?? '')) return failureOf(error, fallback, overrides);
  const kit = getClerkInstance();
  const client = await kit.client?.reload();
  const session = client?.signedInSessions[0];
  if (!session) return failureOf(error, fallback);
  await kit.setActive({ session });
  return undefined;
}
