/*
 * Remembers in memory which browsers and apps have called, so that a restart forgets them. A
 * call's token leads to its client, which holds the sign-in or sign-up under way and the ids of
 * its sessions. The sessions themselves live in another module and are looked up when needed.
 */
import { randomBytes } from 'node:crypto';

import type { Check } from './codes';
import { newId } from './ids';
import type { Password } from './passwords';
import { sessionById, type Session } from './sessions';

export type SignIn = {
  id: string;
  status: 'needs_identifier' | 'needs_first_factor' | 'needs_second_factor' | 'needs_new_password' | 'complete';
  userId: string | null;
  identifier: string | null;
  first: Check | null;
  second: Check | null;
  sessionId: string | null;
};

export type SignUp = {
  id: string;
  email: string;
  password: Password | null;
  check: Check | null;
  created: { userId: string; sessionId: string } | null;
};

/** One browser or one installed app, with the attempt that it has under way. */
export type Client = {
  id: string;
  /** What the client shows at every call, as a cookie or a header. */
  token: string;
  sessionIds: string[];
  signIn: SignIn | null;
  signUp: SignUp | null;
  createdAt: number;
  updatedAt: number;
};

const clients = new Map<string, Client>();

export function newClient(): Client {
  const now = Date.now();
  const client: Client = {
    id: newId('client'),
    token: randomBytes(32).toString('base64url'),
    sessionIds: [],
    signIn: null,
    signUp: null,
    createdAt: now,
    updatedAt: now,
  };
  // Keyed by token rather than id, because the token is what a call carries.
  clients.set(client.token, client);
  return client;
}

export const clientByToken = (token: string) => clients.get(token) ?? null;

/**
 * Ids whose session no longer exists drop out: with two ids and one session ended, one session is
 * returned.
 */
export const liveSessions = (client: Client): Session[] => client.sessionIds.flatMap((id) => sessionById(id) ?? []);
