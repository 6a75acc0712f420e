import { accountById, type Account } from './accounts';
import type { Check } from './codes';
import { newId } from './ids';

const SESSION_LIFETIME = 7 * 24 * 3600_000;

/** A fresh check of who the person is, in the middle of a session: the factors that it still needs, and the code sent for the next. */
export type Confirmation = { level: string; needs: ('first' | 'second')[]; check: Check | null };

/** One person signed in on one device. */
export type Session = {
  id: string;
  account: Account;
  userAgent: string;
  /** Where the device was seen last, when that is known. */
  place?: { city: string; country: string };
  createdAt: number;
  lastActiveAt: number;
  expiresAt: number;
  /** When the person last proved who they are. */
  provedAt: number;
  confirmation: Confirmation | null;
};

const sessions = new Map<string, Session>();

export function startSession(account: Account, userAgent: string): Session {
  const now = Date.now();
  const session: Session = {
    id: newId('sess'),
    account,
    userAgent,
    createdAt: now,
    lastActiveAt: now,
    expiresAt: now + SESSION_LIFETIME,
    provedAt: now,
    confirmation: null,
  };
  sessions.set(session.id, session);
  account.lastSignInAt = now;
  return session;
}

/** The session, unless it has ended or expired. */
export function sessionById(id: string): Session | undefined {
  const session = sessions.get(id);
  return session && session.expiresAt > Date.now() ? session : undefined;
}

// The demo person is signed in on another device, too.
const demo = accountById('user_demo');
if (demo) {
  const phone = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_2 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/18.2.1 Mobile/15E148 Safari/604.1';
  const session = startSession(demo, phone);
  session.place = { city: 'Lisbon', country: 'Portugal' };
  session.lastActiveAt -= 3 * 3600_000;
}

export const sessionsOf = (userId: string) => [...sessions.values()].filter(({ id, account }) => account.id === userId && sessionById(id));

export function endSession(id: string): void {
  sessions.delete(id);
}

/** Signs someone out everywhere, or everywhere but in one session. */
export function revokeSessions(userId: string, except?: string): void {
  for (const { id } of sessionsOf(userId)) if (id !== except) endSession(id);
}

/** Lets so much time pass since the person proved who they are that the next guarded change asks them again. */
export function forgetProofs(userId: string): void {
  for (const session of sessionsOf(userId)) session.provedAt = 0;
}
