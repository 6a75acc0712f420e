import type { ConvexReactClient } from 'convex/react';

import { signedInUserId } from '@/auth/signed-in-user';
import { api } from '@/foundation/backend/api';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { threadApi } from '@/foundation/backend/thread-api';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { deleteKeptFile, readKeptFile, writeKeptFile } from '@/foundation/kept-files';
import { record, text } from '@/foundation/readers';

import { queueApi } from './queue-api';

/** A message on its way. The client that carries it forgets it when the app closes. */
interface Undelivered {
  /** Null for a chat that had no thread yet. */
  threadId: string | null;
  text: string;
  attachments: readonly SentAttachment[];
  sentAt: number;
}

const FILE = 'undelivered';
const MOST = 20;
/** In milliseconds: the clocks of the phone and the backend may be so far apart. */
const CLOCKS_APART = 5 * 60_000;

interface Held {
  owner: string;
  /** Those that an earlier run of the app has left behind. */
  former: readonly Undelivered[];
  current: readonly Undelivered[];
}

let held: Held | null = null;
/** Former ones that were looked into in this run. */
const handled = new Set<Undelivered>();
forgetOnSignOut('undelivered messages', () => {
  held = null;
  handled.clear();
});

function heldOf(owner: string): Held {
  if (held?.owner !== owner) held = { owner, former: readFormer(owner), current: [] };
  return held;
}

function readFormer(owner: string): Undelivered[] {
  const kept = record(readKeptFile(FILE));
  return kept?.owner === owner && Array.isArray(kept.messages) ? kept.messages.flatMap(readMessage) : [];
}

function readMessage(value: unknown): Undelivered[] {
  const { threadId, text: words, attachments, sentAt } = record(value) ?? {};
  if (typeof words !== 'string' || typeof sentAt !== 'number') return [];
  const files = (Array.isArray(attachments) ? attachments : []) as SentAttachment[];
  return [{ threadId: text(threadId) || null, text: words, attachments: files, sentAt }];
}

function change(owner: string, next: Partial<Held>): void {
  const { former, current } = (held = { ...heldOf(owner), ...next });
  const messages = [...former, ...current].slice(-MOST);
  if (messages.length > 0) writeKeptFile(FILE, JSON.stringify({ owner, messages }));
  else deleteKeptFile(FILE);
}

/** Keeps a message on the phone until the returned function is called: it has arrived, or the person has it back. */
export function keepUntilDelivered(message: Omit<Undelivered, 'sentAt'>): () => void {
  const owner = signedInUserId();
  if (!owner) return () => {};
  const kept = { ...message, sentAt: Date.now() };
  change(owner, { current: [...heldOf(owner).current, kept] });
  return () => {
    // Someone else may have signed in meanwhile, and nothing of this person is left.
    if (held?.owner !== owner) return;
    change(owner, { current: held.current.filter((each) => each !== kept) });
  };
}

/**
 * Gives back what the last run of the app could not deliver. It stays kept until `taken` is called, so that it outlives
 * another restart.
 */
export async function returnUndelivered(
  client: Pick<ConvexReactClient, 'query'>,
  owner: string,
  giveBack: (message: Undelivered, taken: () => void) => void,
): Promise<void> {
  for (const message of heldOf(owner).former) {
    if (handled.has(message)) continue;
    handled.add(message);
    const taken = () => {
      if (held?.owner === owner) change(owner, { former: held.former.filter((each) => each !== message) });
    };
    try {
      const hasArrived = await isDelivered(client, message);
      if (held?.owner !== owner) return;
      if (hasArrived) taken();
      else giveBack(message, taken);
    } catch (error) {
      handled.delete(message);
      console.warn("Couldn't find out whether a message was delivered.", error);
    }
  }
}

/** The answer to a send may have been lost, and not the message. */
async function isDelivered(client: Pick<ConvexReactClient, 'query'>, message: Undelivered): Promise<boolean> {
  const since = message.sentAt - CLOCKS_APART;
  const isIt = (row: unknown) => {
    const { role, content, createdAt } = record(row) ?? {};
    return role !== 'assistant' && content === message.text.trim() && typeof createdAt === 'number' && createdAt >= since;
  };
  const isSteer = (row: unknown) => {
    const phases = record(row)?.phases;
    return Array.isArray(phases) && phases.some((phase) => phase?.kind === 'steer' && phase.content === message.text.trim());
  };
  for (const threadId of message.threadId ? [message.threadId] : await threadsSince(client, since)) {
    const [rows, waiting] = await Promise.all([
      client.query(threadApi.messages.listForThread, { threadId }),
      client.query(queueApi.listForThread, { threadId }).catch(() => []),
    ]);
    const all = [rows, waiting].flatMap((answer) => (Array.isArray(answer) ? answer : []));
    if (all.some((row) => isIt(row) || isSteer(row))) return true;
  }
  return false;
}

async function threadsSince(client: Pick<ConvexReactClient, 'query'>, time: number): Promise<string[]> {
  const threads = await client.query(api.threads.listForCurrentUser, {});
  if (!Array.isArray(threads)) return [];
  return threads.filter(({ createdAt }) => createdAt >= time).map(({ id }) => id);
}
