/*
 * Tests locks, sealed texts and recovery keys. The first test reads the results a second time with
 * Node's crypto alone, through `openAsOthers`, so that a change of format fails even when the
 * app's own sealing and opening still agree. The others cover texts that can't be opened and the
 * way recovery keys are written.
 */
import { Buffer } from 'node:buffer';
import * as node from 'node:crypto';
import { expect, it } from 'vitest';

import { createLock, openLockWithPassword, openLockWithRecoveryCode, type KeyEnvelope } from './lock-keys';
import { decodeBase32, encodeBase32, formatRecoveryCode, normalizeRecoveryCode } from './recovery-key';
import { isSealed, open, openText, seal, sealText, UNREADABLE } from './sealed-text';
import { forgetAllKeys } from './thread-keys';

const random = (count: number) => new Uint8Array(node.randomBytes(count));
const options = { sliceMs: 1000 };

/** What any other program needs to read a locked thread: the envelope, its password or recovery key, and this. */
const CROCKFORD = '0123456789ABCDEFGHJKMNPQRSTVWXYZ';
const from64 = (text: string) => Buffer.from(text, 'base64url');
function decipher(key: Buffer, nonce: string, sealed: string) {
  // The last 16 bytes are the GCM tag. `final` checks it and throws for a wrong key or changed
  // bytes.
  const bytes = from64(sealed);
  const cipher = node.createDecipheriv('aes-256-gcm', key, from64(nonce)).setAuthTag(bytes.subarray(-16));
  return Buffer.concat([cipher.update(bytes.subarray(0, -16)), cipher.final()]);
}
const openAsOthers = {
  password({ salt, iterations, passwordWrapped }: KeyEnvelope, password: string) {
    // A wrapped key is a nonce and the sealed bytes with a dot between, both in base64url.
    const [nonce = '', wrapped = ''] = passwordWrapped.split('.');
    return decipher(node.pbkdf2Sync(password, from64(salt), iterations, 32, 'sha256'), nonce, wrapped);
  },
  recoveryKey({ salt, recoveryWrapped }: KeyEnvelope, code: string) {
    // Each sign stands for five bits, so 9 becomes 01001. A code of 40 signs gives 200 bits, or 25
    // bytes; the match below drops bits that don't fill a byte.
    const bits = [...code].map((sign) => CROCKFORD.indexOf(sign).toString(2).padStart(5, '0')).join('');
    const bytes = Buffer.from((bits.match(/.{8}/g) ?? []).map((byte) => parseInt(byte, 2)));
    const key = Buffer.from(node.hkdfSync('sha256', bytes, from64(salt), 'korvu-locked-thread-recovery/v1', 32));
    const [nonce = '', wrapped = ''] = recoveryWrapped.split('.');
    return decipher(key, nonce, wrapped);
  },
  // A sealed text has a mark in front, so here the nonce is the second part and the sealed bytes
  // are the third.
  text: (key: Buffer, sealed: string) => String(decipher(key, sealed.split('.')[1] ?? '', sealed.split('.')[2] ?? '')),
};

it('seals a thread so that others with the password or the recovery key can open it, and nobody else', async () => {
  const { envelope, contentKey, recoveryCode } = await createLock('Grüße vom Hafen', random, options);
  const sealed = seal(contentKey, 'Der Leuchtturm 🗼', random);
  for (const key of [openAsOthers.password(envelope, 'Grüße vom Hafen'), openAsOthers.recoveryKey(envelope, recoveryCode)]) {
    expect(openAsOthers.text(key, sealed)).toBe('Der Leuchtturm 🗼');
  }

  // Lower case, dashes, o for 0 and l for 1 must all be forgiven.
  const typed = formatRecoveryCode(recoveryCode).toLowerCase().replace(/0/g, 'o').replace(/1/g, 'l');
  expect(openLockWithRecoveryCode(envelope, ` ${typed} `)).toEqual(contentKey);
  expect(() => openLockWithRecoveryCode(envelope, typed.slice(1))).toThrow('A recovery key has 40 characters. You entered 39.');
  // Another way to write the same letters.
  expect(await openLockWithPassword(envelope, 'Gru\u0308ße vom Hafen', options)).toEqual(contentKey);
  // Another count of iterations derives another key, so even the right password must be refused.
  await expect(openLockWithPassword({ ...envelope, iterations: 10 }, 'Grüße vom Hafen', options)).rejects.toThrow('key is wrong');
  expect(() => openLockWithRecoveryCode({ ...envelope, recoveryWrapped: 'a' }, typed)).toThrow('Malformed key envelope.');
});

it('opens texts without ever failing, and forgets them with the keys', () => {
  const [key, other] = [random(32), random(32)];
  const sealed = sealText(key, '');
  // The 16 signs are a nonce of 12 bytes, and the 22 are the tag of 16 bytes alone, as an empty
  // text adds nothing.
  expect(sealed).toMatch(/^klk1\.[\w-]{16}\.[\w-]{22}$/);
  expect([openText(key, sealed), openText(key, 'klk1'), isSealed('klk1')]).toEqual(['', 'klk1', false]);
  const strange = seal(key, 'a', random);
  // The order matters. The wrong key goes first, and its failure is remembered for that text, so
  // the right key gets `UNREADABLE` too until `forgetAllKeys` is called.
  expect([openText(other, strange), openText(key, strange), openText(key, 'klk1.x')]).toEqual([UNREADABLE, UNREADABLE, UNREADABLE]);
  forgetAllKeys();
  expect(openText(key, strange)).toBe('a');
  expect(() => open(key, 'klk2.a.b')).toThrow('Not a sealed message.');
});

it('writes recovery keys that people can read and type', () => {
  for (let length = 0; length < 30; length += 1) {
    const bytes = random(length);
    // Only the first `length` bytes are compared, so decoding may give more than went in.
    expect(decodeBase32(encodeBase32(bytes)).subarray(0, length)).toEqual(bytes);
  }
  expect(encodeBase32(new Uint8Array(25))).toBe('0'.repeat(40));
  // The o is read as 0, i and l as 1, and u as V; the spaces, the dash, the é and the line break
  // drop out.
  expect(normalizeRecoveryCode(' oil-u é\n9')).toBe('011V9');
  expect(formatRecoveryCode('0123456789AB')).toBe('01234-56789-AB');
});
