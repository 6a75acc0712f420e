import { createDecipheriv, createECDH, hkdfSync, randomBytes } from 'node:crypto';
import { expect, it } from 'vitest';

import { seal, type Sealed } from './seal';

const computer = createECDH('prime256v1');
computer.generateKeys();
const key = computer.getPublicKey('base64url');

/** Opens an answer as a computer does, without any code of the app. */
function open(id: string, { key: sender, iv, data }: Sealed): string {
  const shared = computer.computeSecret(Buffer.from(sender, 'base64url'));
  const contentKey = Buffer.from(hkdfSync('sha256', shared, Buffer.alloc(32), 'korvu-secure-input/v1', 32));
  const sealed = Buffer.from(data, 'base64url');
  const decipher = createDecipheriv('aes-256-gcm', contentKey, Buffer.from(iv, 'base64url'));
  decipher.setAAD(Buffer.from(id)).setAuthTag(sealed.subarray(-16));
  const padded = Buffer.concat([decipher.update(sealed.subarray(0, -16)), decipher.final()]);
  expect(padded.subarray(2 + padded.readUInt16BE()).every((byte) => byte === 0)).toBe(true);
  return padded.subarray(2, 2 + padded.readUInt16BE()).toString();
}

it.each([
  ['a', key, 107],
  ['é'.repeat(31), key, 107],
  [`é${'x'.repeat(61)}`, computer.getPublicKey('base64url', 'compressed'), 192],
  ['€'.repeat(1024), key, 4203],
])('only the computer reads %j', (text, recipient, length) => {
  const sealed = seal(recipient, 'ask-1', text, randomBytes);
  expect([sealed.key.length, sealed.iv.length, sealed.data.length]).toEqual([87, 16, length]);
  expect(open('ask-1', sealed)).toBe(text);
  expect(() => open('ask-2', sealed)).toThrow();
  expect(seal(recipient, 'ask-1', text, randomBytes).data).not.toBe(sealed.data);
});

it.each([
  ['an empty text', key, ''],
  ['a text that is too long', key, 'x'.repeat(1025)],
  ['a key that is no point', randomBytes(32).toString('base64url'), 'a'],
  ['a key off the curve', Buffer.concat([Buffer.of(4), Buffer.alloc(64, 7)]).toString('base64url'), 'a'],
  ['a key that is not base64', 'not base64!', 'a'],
])('seals nothing for %s', (_, recipient, text) => {
  expect(() => seal(recipient, 'ask', text, randomBytes)).toThrow();
});
