/*
 * Lists the live sessions of the caller's account as devices, and lets the caller end one of them.
 * Both routes start from sessionsOf, which leaves out expired sessions, and shape what they find
 * with deviceJson, which reads device and browser out of the stored user agent.
 */
import type { SessionActivityJSON, SessionWithActivitiesJSON } from '@clerk/expo/types';

import { answer, type Call } from '../call';
import { currentAccount, provenAccount } from '../caller';
import { Refusal } from '../refusal';
import type { Routes } from '../router';
import { endSession, sessionsOf, type Session } from '../sessions';
import type { Wire } from '../wire/wire';

/** Devices and browsers as their user agents name them, the more particular names first. */
const DEVICES = { iPhone: 'iPhone', iPad: 'iPad', Android: 'Android', Macintosh: 'Mac', Windows: 'Windows', Linux: 'Linux' };
/**
 * Edge also sends Chrome/, so it has to be tried first. Safari is known by Version/, where its
 * version number stands.
 */
const BROWSERS = { Edg: 'Edge', Firefox: 'Firefox', Chrome: 'Chrome', Version: 'Safari' };

/**
 * The demo session's user agent gives iPhone, mobile, Safari and 18.2.1; an agent that matches
 * nothing leaves the names undefined.
 */
function activityOf(userAgent: string): Wire<SessionActivityJSON> {
  const device = Object.entries(DEVICES).find(([sign]) => userAgent.includes(sign));
  const browser = Object.entries(BROWSERS).find(([sign]) => userAgent.includes(`${sign}/`));
  return {
    object: 'session_activity',
    device_type: device?.[1],
    is_mobile: /iPhone|iPad|Android|Mobile/.test(userAgent),
    browser_name: browser?.[1],
    browser_version: browser && new RegExp(`${browser[0]}/([\\d.]+)`).exec(userAgent)?.[1],
  };
}

const deviceJson = (session: Session): Wire<SessionWithActivitiesJSON> => ({
  object: 'session',
  id: session.id,
  status: 'active',
  expire_at: session.expiresAt,
  abandon_at: session.expiresAt,
  last_active_at: session.lastActiveAt,
  latest_activity: { ...activityOf(session.userAgent), ...session.place },
});

/** The kit wants this list bare. */
const list = (call: Call) => sessionsOf(currentAccount(call).id).map(deviceJson);

function signOut(call: Call) {
  // Searching the account's own sessions makes another person's session id end in
  // resource_not_found.
  const session = sessionsOf(provenAccount(call).id).find(({ id }) => id === call.params.id);
  if (!session) throw new Refusal('resource_not_found');
  endSession(session.id);
  return answer(call, { ...deviceJson(session), status: 'revoked' });
}

export const deviceRoutes: Routes = { 'GET /me/sessions/active': list, 'POST /me/sessions/:id/revoke': signOut };
