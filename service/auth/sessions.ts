import type { Account } from './accounts';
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
