import { getClerkInstance } from '@clerk/expo';

import { clerkErrorCode, isUnanswered, type Overrides } from './error-words';
import { fail, failureOf, type StepFailure } from './step';

/** The service refuses to sign anybody in where somebody is signed in already. */
const SIGNED_IN = new Set(['session_exists', 'identifier_already_signed_in']);

const TAKEN = 'An account is signed in on this device already. Open Korvu anew to use it, or to sign out of it.';

const plain = (address: string) => address.trim().toLowerCase();

/** Makes a session that the service holds for this person on this device the active one. */
async function enter(address: string | null | undefined): Promise<'entered' | 'taken' | 'none'> {
  const kit = getClerkInstance();
  const client = await kit.client?.reload();
  const sessions = client?.signedInSessions ?? [];
  if (!sessions.length) return 'none';
  const typed = plain(address ?? '');
  const session = sessions.find(({ user }) => user?.emailAddresses.some(({ emailAddress }) => plain(emailAddress) === typed));
  if (!session) return 'taken';
  await kit.setActive({ session });
  return 'entered';
}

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
  const found = await enter(address);
  if (found === 'entered') return undefined;
  return found === 'taken' ? fail(TAKEN) : failureOf(error, fallback);
}

/**
 * The same for a step that ends with the person signed in. When only its answer was lost, the service has the session,
 * and refuses the same step a second time in whatever words.
 */
export async function lastRefusalOf(...refused: Parameters<typeof refusalOf>): Promise<StepFailure | undefined> {
  const [error, , address] = refused;
  const refusal = await refusalOf(...refused);
  const field = refusal?.feedback.field;
  if (!refusal || isUnanswered(error) || field === 'code' || field === 'password') return refusal;
  return (await enter(address)) === 'entered' ? undefined : refusal;
}
