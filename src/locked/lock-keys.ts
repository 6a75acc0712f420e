import { hkdf } from '@noble/hashes/hkdf.js';
import { sha256 } from '@noble/hashes/sha2.js';

import { gcmOpen, gcmSeal, NONCE_BYTES } from '@/foundation/crypto/aes-gcm';
import { fromBase64Url, sameBytes, toBase64Url, utf8 } from '@/foundation/crypto/encodings';
import { pbkdf2Sha256 } from '@/foundation/crypto/pbkdf2';

import {
  decodeBase32,
  encodeBase32,
  normalizeRecoveryCode,
  RECOVERY_BYTES,
  RECOVERY_CODE_LENGTH,
  wrongLengthWords,
} from './recovery-key';

/** The key of a thread's words as the backend keeps it: sealed once under the password and once under the recovery key. */
export interface KeyEnvelope {
  version: number;
  /** Salt and sealed keys are base64url without padding. */
  salt: string;
  iterations: number;
  passwordWrapped: string;
  recoveryWrapped: string;
}

export type RandomSource = (count: number) => Uint8Array;
export type DerivationOptions = Parameters<typeof pbkdf2Sha256>[3];

const KDF_ITERATIONS = 600_000;
const KEY_BYTES = 32;
const SALT_BYTES = 16;
/** Every lock ever made needs exactly this label to be opened with its recovery key. */
const RECOVERY_INFO = utf8('korvu-locked-thread-recovery/v1');

export class UnsupportedPassword extends Error {
  override name = 'UnsupportedPassword';

  constructor() {
    super('Use only unaccented letters, numbers and common symbols.');
  }
}

/** The same letters can be written in several ways, of which a keyboard picks one. */
function passwordBytes(password: string): Uint8Array<ArrayBuffer> {
  if (typeof password.normalize === 'function') return utf8(password.normalize('NFKC'));
  if (/[^\x20-\x7e]/.test(password)) throw new UnsupportedPassword();
  return utf8(password);
}

async function keyFromPassword(
  password: string,
  salt: Uint8Array,
  iterations: number,
  options: DerivationOptions,
): Promise<Uint8Array<ArrayBuffer>> {
  const bytes = passwordBytes(password);
  try {
    return await pbkdf2Sha256(bytes, salt, iterations, options);
  } finally {
    bytes.fill(0);
  }
}

const keyFromRecoveryBytes = (bytes: Uint8Array, salt: Uint8Array) => hkdf(sha256, bytes, salt, RECOVERY_INFO, KEY_BYTES);

function wrapContentKey(contentKey: Uint8Array, key: Uint8Array, random: RandomSource): string {
  const nonce = random(NONCE_BYTES);
  return `${toBase64Url(nonce)}.${toBase64Url(gcmSeal(key, nonce, contentKey))}`;
}

function unwrapContentKey(wrapped: string, key: Uint8Array): Uint8Array<ArrayBuffer> {
  const [nonce, sealed] = wrapped.split('.');
  if (!nonce || !sealed) throw new Error('Malformed key envelope.');
  return gcmOpen(key, fromBase64Url(nonce), fromBase64Url(sealed));
}

/** Makes a new key for a thread and seals it. What is given back has been opened again both ways. */
export async function createLock(password: string, random: RandomSource, options: DerivationOptions) {
  const salt = random(SALT_BYTES);
  const recoveryBytes = random(RECOVERY_BYTES);
  const contentKey = random(KEY_BYTES);
  const secrets = [recoveryBytes];
  try {
    const passwordKey = await keyFromPassword(password, salt, KDF_ITERATIONS, options);
    const recoveryKey = keyFromRecoveryBytes(recoveryBytes, salt);
    secrets.push(passwordKey, recoveryKey);
    const envelope: KeyEnvelope = {
      version: 1,
      salt: toBase64Url(salt),
      iterations: KDF_ITERATIONS,
      passwordWrapped: wrapContentKey(contentKey, passwordKey, random),
      recoveryWrapped: wrapContentKey(contentKey, recoveryKey, random),
    };
    const recoveryCode = encodeBase32(recoveryBytes);
    const reopened = [unwrapContentKey(envelope.passwordWrapped, passwordKey), openLockWithRecoveryCode(envelope, recoveryCode)];
    const opensAgain = reopened.every((key) => sameBytes(key, contentKey));
    secrets.push(...reopened);
    if (!opensAgain) throw new Error("The new lock didn't open again.");
    return { envelope, contentKey, recoveryCode };
  } catch (error) {
    contentKey.fill(0);
    throw error;
  } finally {
    for (const secret of secrets) secret.fill(0);
  }
}

export async function openLockWithPassword(
  { salt, iterations, passwordWrapped }: KeyEnvelope,
  password: string,
  options: DerivationOptions,
): Promise<Uint8Array<ArrayBuffer>> {
  const key = await keyFromPassword(password, fromBase64Url(salt), iterations, options);
  try {
    return unwrapContentKey(passwordWrapped, key);
  } finally {
    key.fill(0);
  }
}

export function openLockWithRecoveryCode({ salt, recoveryWrapped }: KeyEnvelope, typed: string): Uint8Array<ArrayBuffer> {
  const code = normalizeRecoveryCode(typed);
  if (code.length !== RECOVERY_CODE_LENGTH) throw new Error(wrongLengthWords(code.length));
  const bytes = decodeBase32(code);
  const key = keyFromRecoveryBytes(bytes, fromBase64Url(salt));
  try {
    return unwrapContentKey(recoveryWrapped, key);
  } finally {
    bytes.fill(0);
    key.fill(0);
  }
}
