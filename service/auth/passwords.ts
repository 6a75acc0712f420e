import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

import { Refusal, type RefusalCode } from './refusal';

const MIN_LENGTH = 8;
const MAX_BYTES = 72;
const MIN_DIFFERENT_CHARACTERS = 4;

/** Stands for the real service's collection of passwords that were found in data breaches. */
const LEAKED = new Set(['password', 'password1', '12345678', '123456789', 'qwertyuiop', 'iloveyou']);

/** A password as it is kept. Cheap to compute: tests make many accounts. */
export type Password = { salt: Buffer; hash: Buffer };

const hashOf = (text: string, salt: Buffer) => scryptSync(text, salt, 32, { N: 1024 });

export function keepPassword(text: string): Password {
  const salt = randomBytes(16);
  return { salt, hash: hashOf(text, salt) };
}

export const isLeaked = (text: string) => LEAKED.has(text.toLowerCase());

const RECENT = 60_000;
const MAX_WRONG_PASSWORDS = 10;

/** When wrong passwords were last tried, by account. */
const wrongTries = new Map<string, number[]>();

type Owner = { id: string; password: Password | null };

/** Throws unless this is the account's password. `wrong` is the refusal of a wrong one, `param` the input it came in. */
export function enterPassword({ id, password }: Owner, text: string, wrong: RefusalCode = 'form_password_incorrect', param = 'password'): void {
  if (!password) throw new Refusal('strategy_for_user_invalid', param);
  const tries = (wrongTries.get(id) ?? []).filter((time) => time > Date.now() - RECENT);
  if (tries.length >= MAX_WRONG_PASSWORDS) throw new Refusal('too_many_requests');
  if (timingSafeEqual(hashOf(text, password.salt), password.hash)) return;
  wrongTries.set(id, [...tries, Date.now()]);
  throw new Refusal(wrong, param);
}

/** Throws what is wrong with a new password that came in the input `param`. */
export function checkNewPassword(text: string, param: string): void {
  if (text.length < MIN_LENGTH) throw new Refusal('form_password_length_too_short', param);
  if (Buffer.byteLength(text) > MAX_BYTES) throw new Refusal('form_password_size_in_bytes_exceeded', param);
  if (isLeaked(text)) throw new Refusal('form_password_pwned', param);
  if (new Set(text).size < MIN_DIFFERENT_CHARACTERS) throw new Refusal('form_password_not_strong_enough', param);
}
