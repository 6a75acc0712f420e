/*
 * Checks how a ticket replaces the signed-in account, and that one refused early leaves that
 * account alone. `ticket` builds a token from claims and `kitWith` a kit whose sign-in attempt
 * ends as given. The tests then compare the outcome with the calls the kit received.
 */
import { describe, expect, it, vi } from 'vitest';

import { serviceError } from './fake-attempts';
import { seenTickets, signInWithTicket } from './ticket-sign-in';

type Kit = Parameters<typeof signInWithTicket>[0];

/**
 * Only the middle part counts here, since `claimsOf` reads what follows the first dot. The
 * signature is left to the service, so any text will do.
 */
const ticket = (claims: unknown) => `e30.${Buffer.from(JSON.stringify(claims)).toString('base64url')}.sig`;

/**
 * An `Error` makes `create` reject, as when the service refuses; anything else is what it resolves
 * with.
 */
function kitWith(attempt: { status: string; createdSessionId: string | null } | Error) {
  const create = vi.fn(async () => {
    if (attempt instanceof Error) throw attempt;
    return attempt;
  });
  const kit = {
    isSignedIn: true,
    signOut: vi.fn(async () => {}),
    setActive: vi.fn(async () => {}),
    client: { signIn: { create }, removeSessions: vi.fn() },
  };
  // The mocks are handed out beside the kit for the expectations. The cast is needed because the
  // kit has just the members these tests use.
  return { create, ...kit, kit: kit as unknown as Kit };
}

const complete = { status: 'complete', createdSessionId: 'sess_2' };

describe('signInWithTicket', () => {
  it("puts the ticket's account in place of the one that is signed in, once", async () => {
    const { kit, signOut, create, setActive } = kitWith(complete);
    // `exp` counts seconds and `Date.now()` milliseconds, hence the division; this ticket has a
    // minute left.
    const one = ticket({ sid: 'one', exp: Date.now() / 1000 + 60 });
    expect(await signInWithTicket(kit, one)).toEqual({ kind: 'signed-in' });
    expect(signOut).toHaveBeenCalledBefore(create);
    expect(create).toHaveBeenCalledWith({ strategy: 'ticket', ticket: one });
    expect(setActive).toHaveBeenCalledWith({ session: 'sess_2' });
    // The id was remembered before the first attempt, so the second call ends without reaching
    // `create`.
    expect(await signInWithTicket(kit, one)).toEqual({ kind: 'replayed' });
    expect(create).toHaveBeenCalledOnce();
  });

  // All four are refused before anyone is signed out. The ticket without an id has also expired,
  // yet is called unreadable, because the id is checked first.
  it.each([
    ['no ticket', 'hello', 'ticket_unreadable'],
    ['no JSON', 'e30.!!!.sig', 'ticket_unreadable'],
    ['no id', ticket({ exp: 1 }), 'ticket_unreadable'],
    ['an expired ticket', ticket({ sid: 'old', exp: Date.now() / 1000 - 1 }), 'ticket_expired'],
  ])('leaves the signed-in account alone with %s', async (_, refused, code) => {
    const { kit, signOut } = kitWith(complete);
    expect(await signInWithTicket(kit, refused)).toMatchObject({ kind: 'refused', code });
    expect(signOut).not.toHaveBeenCalled();
  });

  it.each([
    [
      'an account with a second factor',
      { status: 'needs_second_factor', createdSessionId: null },
      { code: 'needs_second_factor', message: 'This account asks for another step before it can sign in.' },
    ],
    [
      'a refusal of the service',
      serviceError('user_locked'),
      { code: 'user_locked', message: 'This account is locked after too many attempts. Try again later.' },
    ],
  ])('tells of %s', async (_, attempt, outcome) => {
    // Without `exp` the expiry check is skipped, so the attempt itself decides the outcome. An
    // incomplete status becomes the code.
    expect(await signInWithTicket(kitWith(attempt).kit, ticket({ sid: 'one' }))).toEqual({
      kind: 'refused',
      ...outcome,
    });
  });

  it('remembers the last ten', async () => {
    const { kit } = kitWith(complete);
    // One after another, as each call reads the list and writes it back with its id in front. The
    // eleventh pushes out 't1'.
    for (let id = 1; id <= 11; id += 1) await signInWithTicket(kit, ticket({ sid: `t${id}` }));
    expect(seenTickets()).toEqual(['t11', 't10', 't9', 't8', 't7', 't6', 't5', 't4', 't3', 't2']);
  });
});
