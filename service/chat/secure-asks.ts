import { createDecipheriv, createECDH, hkdfSync } from 'node:crypto';

import { ConvexError } from 'convex/values';

import type { MutationContext } from '../backend/functions';
import { table, type Reader } from '../backend/tables';
import { computersOf, STUDIO } from './computers';
import { isLive, messages, threadOf, threads, type Message } from './rows';

/** Something private that a program on a computer waits for. */
type SecureAsk = {
  id: string;
  threadId: string;
  messageId: string;
  label: string;
  site: string | null;
  kind: 'login' | 'username' | 'password' | 'code' | 'secret';
  length: number | null;
  device: string;
  key: string;
  /** What came of it. Of the text itself only its length is kept. */
  outcome?: { kind: 'entered'; characters: number } | { kind: 'declined' | 'withdrawn' };
};

export const secureAsks = table<SecureAsk>('secureAsks');

/** The computer's own key. The backend hands out its public half and never sees the other. */
const computer = createECDH('prime256v1');
computer.generateKeys();

/** Names the scheme and its version. The phone derives with the same words. */
const LABEL = 'korvu-secure-input/v1';

/** What phones seal their answers for. */
export const sealingKey = () => computer.getPublicKey('base64url');

export type Sealed = { key: string; iv: string; data: string };

/** What the computer reads in an answer to this ask. It fails for an answer to any other. */
export function openSealed(id: string, { key, iv, data }: Sealed): string {
  const shared = computer.computeSecret(Buffer.from(key, 'base64url'));
  const contentKey = new Uint8Array(hkdfSync('sha256', shared, Buffer.alloc(32), LABEL, 32));
  const sealed = Buffer.from(data, 'base64url');
  const decipher = createDecipheriv('aes-256-gcm', contentKey, Buffer.from(iv, 'base64url')).setAAD(Buffer.from(id)).setAuthTag(sealed.subarray(-16));
  const padded = Buffer.concat([decipher.update(sealed.subarray(0, -16)), decipher.final()]);
  return padded.subarray(2, 2 + padded.readUInt16BE()).toString();
}

/** Asks for something private in a reply. A thread without a computer gets one to ask with. */
export function askPrivately({ db }: MutationContext, { id: messageId, threadId }: Message, ask: Pick<SecureAsk, 'label' | 'site' | 'kind'> & { length?: number }): void {
  const { id, name } = computersOf(db).find((each) => each.id === threadOf(db, threadId).device) ?? STUDIO;
  db.change(threads, threadId, { device: id });
  db.add(secureAsks, { ...ask, threadId, messageId, length: ask.length ?? null, device: name, key: sealingKey() });
}

/** The ask that a thread waits for. One whose reply has ended waits no more. */
export const pendingAsk = (db: Reader, threadId: string) =>
  db.find(secureAsks, { threadId }).findLast(({ outcome, messageId }) => !outcome && isLive(db.get(messages, messageId)));

/** The ask with this id, as long as it waits. */
export function openAsk(db: Reader, id: string): SecureAsk {
  const ask = db.get(secureAsks, id);
  if (!ask || pendingAsk(db, ask.threadId) !== ask) throw new ConvexError('The computer no longer waits for this.');
  return ask;
}
