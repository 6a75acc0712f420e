import { Buffer } from 'node:buffer';
import * as node from 'node:crypto';

import { hkdf } from '@noble/hashes/hkdf.js';
import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { expect, it, vi } from 'vitest';

import { gcmOpen, gcmSeal } from './aes-gcm';
import { DerivationCancelled, pbkdf2Sha256, type Digest } from './pbkdf2';

const hex = (bytes: Uint8Array) => Buffer.from(bytes).toString('hex');

/** Node is the second opinion: the same random data goes through both. */
const lengths = Array.from({ length: 201 }, (_, length) => length);

it('seals as the standard does, and opens only what nobody changed', () => {
  for (const length of lengths) {
    const [key, nonce, plaintext] = [node.randomBytes(32), node.randomBytes(12), node.randomBytes(length)];
    const aad = node.randomBytes((length * 7) % 40);
    const cipher = node.createCipheriv('aes-256-gcm', key, nonce).setAAD(aad);
    const expected = Buffer.concat([cipher.update(plaintext), cipher.final(), cipher.getAuthTag()]);

    const sealed = gcmSeal(key, nonce, plaintext, aad);
    expect(hex(sealed)).toBe(hex(expected));
    expect(hex(gcmOpen(key, nonce, sealed, aad))).toBe(hex(plaintext));

    const changed = sealed.slice();
    changed[length % changed.length]! ^= 1;
    expect(() => gcmOpen(key, nonce, changed, aad)).toThrow('The key is wrong, or the data was changed.');
    expect(() => gcmOpen(key, nonce, sealed, Buffer.concat([aad, Buffer.of(0)]))).toThrow('was changed');
  }
});

it.each([
  [32, 11, 20, 'A GCM nonce is 12 bytes.'],
  [16, 12, 20, 'An AES-256 key is 32 bytes.'],
  [16, 11, 15, 'Too short to be sealed.'],
])('refuses a key of %i, a nonce of %i and data of %i bytes', (key, nonce, data, message) => {
  expect(() => gcmOpen(new Uint8Array(key), new Uint8Array(nonce), new Uint8Array(data))).toThrow(message);
});

it('digests and derives as the standard does', () => {
  for (const length of lengths) {
    const [data, key, salt] = [node.randomBytes(length), node.randomBytes((length * 3) % 150), node.randomBytes(length)];
    expect(hex(sha256(data))).toBe(node.createHash('sha256').update(data).digest('hex'));
    expect(hex(hmac(sha256, key, data))).toBe(node.createHmac('sha256', key).update(data).digest('hex'));
    expect(hex(hkdf(sha256, key, salt, data, 32))).toBe(hex(new Uint8Array(node.hkdfSync('sha256', key, salt, data, 32))));
  }
});

const good: Digest = (output, input) => output.set(node.createHash('sha256').update(input).digest());

it.each<[string, number, Digest | undefined, boolean]>([
  ['one round', 1, undefined, false],
  ['two rounds', 2, undefined, false],
  ['a digest that wins', 5000, good, true],
  ['a digest that is slow', 5000, good, false],
  ['a digest that is wrong', 5000, (output) => output.fill(7), true],
  [
    'a digest that breaks',
    5000,
    () => {
      throw new Error('no digest');
    },
    true,
  ],
])('derives the same key with %s', async (_, iterations, platformDigest, isFast) => {
  const times = isFast ? [0, 100, 200, 201] : [0, 1, 200, 300];
  let looks = 0;
  const clock = vi.spyOn(performance, 'now').mockImplementation(() => times[looks++ % times.length]!);
  const used = vi.fn(platformDigest);
  try {
    for (const password of ['korvu', 'a long password '.repeat(8)]) {
      const salt = node.randomBytes(16);
      const derived = pbkdf2Sha256(Buffer.from(password), salt, iterations, {
        sliceMs: 20,
        platformDigest: platformDigest && used,
      });
      expect(hex(await derived)).toBe(hex(node.pbkdf2Sync(password, salt, iterations, 32, 'sha256')));
    }
  } finally {
    clock.mockRestore();
  }
  const isKept = platformDigest === good && isFast;
  if (platformDigest === good) expect(used.mock.calls.length).toBe(2 * 2 * (isKept ? iterations - 1 : 512));
});

it('gives others a turn while it derives, and stops at one when told to', async () => {
  const progress: number[] = [];
  let cancelled = false;
  const work = pbkdf2Sha256(Buffer.from('a'), Buffer.from('b'), 100_000_000, {
    sliceMs: 5,
    onProgress: (fraction) => {
      progress.push(fraction);
      cancelled = progress.length === 3;
    },
    cancelled: () => cancelled,
  });
  await expect(work).rejects.toThrow(DerivationCancelled);
  expect(progress).toHaveLength(3);
  expect(progress[0]).toBeLessThan(progress[2]!);
});
