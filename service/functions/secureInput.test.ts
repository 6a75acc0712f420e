/*
 * Plays the phone's side of a secure ask from end to end. A message starts a program that asks for
 * something; the test polls for the ask, seals an answer to its key, sends it, and waits for the
 * reply to tell what came of it. Meanwhile the backend's writes are gathered as text, so a test
 * can search them for the secret.
 */
import { createCipheriv, createECDH, hkdfSync, randomBytes } from 'node:crypto';

import type { ConvexClient } from 'convex/browser';
import { makeFunctionReference } from 'convex/server';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { functions } from '.';
import { startTestBackend } from '../backend/testing';

type Ask = { id: string; key: string; kind: string; site: string | null; length: number | null };

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexClient;
let written = '';

beforeEach(async () => {
  service = await startTestBackend(functions);
  service.backend.setPace(50);
  written = '';
  // Following starts before the client exists, so the writes that its calls cause are caught from
  // the first one on.
  service.backend.follow((writes) => (written += JSON.stringify(writes)));
  client = service.client('ana');
});
afterEach(() => service.close());

const tell = <T>(name: string, args: object): Promise<T> => client.mutation(makeFunctionReference<'mutation'>(name), args);

async function start(words: string) {
  const { threadId } = await tell<{ threadId: string }>('messages:sendUserMessage', { content: words, options: { routed: true, model: 'Auto', search: true, thinking: false } });
  const pending = (): Promise<Ask | null> => client.query(makeFunctionReference<'query'>('secureInput:pending'), { threadId });
  const rows = (): Promise<{ content: string }[]> => client.query(makeFunctionReference<'query'>('messages:listForThread'), { threadId });
  return {
    next: (last?: Ask) =>
      vi.waitFor(async () => {
        const ask = await pending();
        // Passing the ask that was just handled makes this wait for a different one, so a test
        // can't pick up the old ask again.
        if (!ask || ask.id === last?.id) throw new Error('Not yet');
        return ask;
      }, 5000),
    says: (words: string) => vi.waitFor(async () => expect((await rows()).at(-1)?.content).toContain(words), 5000),
    pending,
  };
}

/** Seals as a phone does. */
function seal({ id, key }: Ask, text: string) {
  // A new key pair for each seal: the shared secret comes from its private half and the ask's
  // public key, and the public half travels along so that the other side can derive the same
  // content key.
  const own = createECDH('prime256v1');
  own.generateKeys();
  const contentKey = new Uint8Array(hkdfSync('sha256', own.computeSecret(Buffer.from(key, 'base64url')), Buffer.alloc(32), 'korvu-secure-input/v1', 32));
  const iv = randomBytes(12);
  // The ask's id is bound in as additional data, so what was sealed for one ask doesn't open under
  // another id.
  const cipher = createCipheriv('aes-256-gcm', contentKey, iv).setAAD(Buffer.from(id));
  const padded = Buffer.alloc(64);
  // The inner write runs first, putting the text at offset 2 and returning its byte count, which
  // then goes into the first two bytes. For 'open sesame' that is 11. The block is 64 bytes
  // whatever the text, so the sealed size doesn't tell its length; 62 bytes of text fit.
  padded.writeUInt16BE(padded.write(text, 2));
  // The tag exists only after final, so the order of this array matters. The opener finds it as
  // the last 16 bytes.
  const data = Buffer.concat([cipher.update(padded), cipher.final(), cipher.getAuthTag()]);
  return { key: own.getPublicKey('base64url'), iv: iv.toString('base64url'), data: data.toString('base64url') };
}

test('the computer reads a sealed answer, and no table ever holds it', async () => {
  const thread = await start('show secret');
  const password = await thread.next();
  expect(password).toMatchObject({ kind: 'password', length: null });
  const sealed = seal(password, 'open sesame');
  // Sealed for another id, so opening it fails. The ask must stay open after that, as the next
  // call answers it.
  await expect(tell('secureInput:answer', { id: password.id, sealed: seal({ ...password, id: 'other' }, 'open sesame') })).rejects.toThrow();
  await tell('secureInput:answer', { id: password.id, sealed });
  await thread.says('11 characters');

  const login = await thread.next(password);
  expect(login.kind).toBe('login');
  // An ask takes one answer: the same sealed data is refused the second time.
  await expect(tell('secureInput:answer', { id: password.id, sealed })).rejects.toThrow('no longer waits');
  await tell('secureInput:decline', { id: login.id });
  await thread.says('9:40');
  expect(await thread.pending()).toBeNull();
  // Shows that the reply's text did reach the gathered writes, without which the next check would
  // prove nothing.
  expect(written).toContain('characters');
  expect(written).not.toContain('sesame');
});

test('an ask that is withdrawn can’t be answered', async () => {
  const thread = await start('show code');
  const code = await thread.next();
  expect(code).toMatchObject({ kind: 'code', site: null, length: 6 });
  // Backstage calls carry no client, so the account whose asks are withdrawn is named here.
  service.backend.backstage('secureInput.withdraw', {}, { account: 'ana', origin: '' });
  await expect(tell('secureInput:answer', { id: code.id, sealed: seal(code, '123456') })).rejects.toThrow('no longer waits');
  await thread.says('leave that out');
});
