import { getClerkInstance } from '@clerk/expo';

import { clerkErrorCode, type Overrides } from './error-words';
import { fail, failureOf, type StepFailure } from './step';

/** The service refuses to sign anybody in where somebody is signed in already. */
const SIGNED_IN = new Set(['session_exists', 'identifier_already_signed_in']);

const TAKEN = 'An account is signed in on this device already. Open Korvu anew to use it, or to sign out of it.';

const plain = (address: string) => address.trim().toLowerCase();

/**
 * Why the service refused a step. If it holds a session of the same person for this device, that one becomes the active
 * one and there is no failure to tell of: the connection was lost at the end of signing in, or another tab has done it.
 * `address` is the one that was typed. Where none was, nobody can tell whose session it is.
 */
export async function refusalOf(
  error: unknown,
  fallback: string,
  address: string | null | undefined,
  overrides?: Overrides,
): Promise<StepFailure | undefined> {
  if (!SIGNED_IN.has(clerkErrorCode(error) ?? '')) return failureOf(error, fallback, overrides);
  const kit = getClerkInstance();
  const client = await kit.client?.reload();
  const sessions = client?.signedInSessions ?? [];
  if (!sessions.length) return failureOf(error, fallback);
  const typed = plain(address ?? '');
  const session = sessions.find(({ user }) => user?.emailAddresses.some(({ emailAddress }) => plain(emailAddress) === typed));
  if (!session) return fail(TAKEN);
  await kit.setActive({ session });
  return undefined;
}
