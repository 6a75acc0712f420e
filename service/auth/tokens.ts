import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';

import { newId } from './ids';
import type { Session } from './sessions';

/** Made anew at every start: tokens of an earlier run are worth nothing. */
const key = randomBytes(32);

/** As short as the real ones, so that their renewal is part of every longer test. */
const DEFAULT_LIFETIME = 60;
let lifetime = DEFAULT_LIFETIME;

/** For tests of tokens that run out. */
export function setTokenLifetime(seconds = DEFAULT_LIFETIME): void {
  lifetime = seconds;
}

type Claims = Record<string, unknown>;

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
const signatureOf = (text: string) => createHmac('sha256', key).update(text).digest();

/** Each token is another one, also within a second: the backend's client takes a repeated one for the end of the renewals. */
export function sign(claims: Claims, seconds = lifetime): string {
  const now = Math.floor(Date.now() / 1000);
  const times = { iat: now, nbf: now, exp: now + seconds };
  const text = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode({ ...claims, jti: newId('jwt'), ...times })}`;
  return `${text}.${signatureOf(text).toString('base64url')}`;
}

/** The claims of a token that was signed here, run out or not. */
export function claimsOf(token: string): Claims | null {
  const [header, payload, signature] = token.split('.');
  if (!header || !payload || !signature) return null;
  const given = Buffer.from(signature, 'base64url');
  const right = signatureOf(`${header}.${payload}`);
  if (given.length !== right.length || !timingSafeEqual(given, right)) return null;
  return JSON.parse(Buffer.from(payload, 'base64url').toString()) as Claims;
}

export const hasExpired = ({ exp }: Claims) => Number(exp) * 1000 <= Date.now();

type Template = 'convex';

/** A session's token: a plain one for the sign-in service, or one that a template makes for the backend. */
export function sessionToken(session: Session, issuer: string, template?: Template): string {
  return sign({ iss: issuer, sub: session.account.id, sid: session.id, ...(template ? { aud: template } : { sts: 'active', v: 2 }) });
}

/** What the backend asks: whose token this is, if it is good and meant for the backend. */
export function verifyToken(token: string): { userId: string; sessionId: string } | null {
  const claims = claimsOf(token);
  if (!claims || hasExpired(claims) || claims.aud !== 'convex') return null;
  return { userId: String(claims.sub), sessionId: String(claims.sid) };
}
