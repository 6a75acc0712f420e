import type { LoadedClerk } from '@clerk/expo/types';

import { number, text } from '@/foundation/readers';
import { secureStore } from '@/platform/secure-store';

import { clerkErrorCode, describeClerkError } from './error-words';
import { leaveAccount } from './leave-account';
import { claimsOf } from './token-claims';

/** A ticket that was tried on this phone isn't tried again, whoever asks: the last few are remembered. */
const SEEN_KEY = 'dev-sign-in.seen-tickets';
const SEEN_COUNT = 10;

const REFUSED = "Couldn't sign in with this ticket.";

type TicketOutcome =
  | { kind: 'signed-in' }
  /** The ticket was seen before; nothing was done. */
  | { kind: 'replayed' }
  | { kind: 'refused'; message: string; code?: string };

const refused = (message: string, code?: string): TicketOutcome => ({ kind: 'refused', message, code });

type Kit = Pick<LoadedClerk, 'isSignedIn' | 'signOut' | 'client' | 'setActive'>;

/** Signs this phone into the account of a developer's ticket, in place of whoever is signed in. Never throws. */
export async function signInWithTicket(kit: Kit, ticket: string): Promise<TicketOutcome> {
  // The sign-in service checks the ticket's signature when it is used.
  const claims = claimsOf(ticket);
  const id = text(claims?.sid);
  if (!id) return refused("This isn't a sign-in ticket.", 'ticket_unreadable');

  const seen = seenTickets();
  if (seen.includes(id)) return { kind: 'replayed' };
  rememberTicket(id, seen);

  const expiry = number(claims?.exp);
  if (expiry && expiry * 1000 < Date.now()) {
    return refused('This ticket has expired. Mint a new one.', 'ticket_expired');
  }

  try {
    if (kit.isSignedIn) await leaveAccount(kit);
    if (!kit.client) return refused(REFUSED, 'no_client');
    const { status, createdSessionId } = await kit.client.signIn.create({ strategy: 'ticket', ticket });
    if (status !== 'complete' || !createdSessionId) {
      return refused('This account asks for another step before it can sign in.', status ?? undefined);
    }
    await kit.setActive({ session: createdSessionId });
    return { kind: 'signed-in' };
  } catch (error) {
    return refused(describeClerkError(error, REFUSED), clerkErrorCode(error));
  }
}

export function seenTickets(): string[] {
  try {
    return secureStore.get(SEEN_KEY)?.split(',').filter(Boolean) ?? [];
  } catch {
    return [];
  }
}

function rememberTicket(id: string, seen: string[]) {
  try {
    secureStore.set(SEEN_KEY, [id, ...seen].slice(0, SEEN_COUNT).join(','));
  } catch {
    // Then the service alone keeps a ticket from being used twice.
  }
}
