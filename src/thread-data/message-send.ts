import type { ConvexReactClient } from 'convex/react';

import { api } from '@/foundation/backend/api';
import { untilDone } from '@/foundation/backend/line';
import type { OutgoingMessage, SentAttachment } from '@/foundation/backend/message-parts';
import { compact } from '@/foundation/readers';
import { tellFailure } from '@/foundation/tell-failure';
import { mentionsToWire } from '@/message/mentions';
import type { ServerRow } from '@/message/server-row';
import { sendChoice } from '@/models/model-choice';

import type { SentTurn } from './chat-book';
import { hasLock, lockOf } from './locks';
import { isStillAsked } from './open-question';
import { carrying, waitingEntry } from './outbox';
import { LockedThreadError, plainMutation } from './plain-calls';
import { refusesField, withSendOptions, type SendOptions } from './send-options';
import { noteSendInList } from './thread-list-update';

/** What a message answers has been answered on another device, or is asked no more. */
export class NotAskedError extends Error {
  override name = 'NotAskedError';
}

/** The chat that a message is sent in. */
export interface SendPlace {
  /** Null for a chat that has no thread yet. */
  threadId: string | null;
  temporary: boolean;
  /** The computer chosen for a new chat. */
  deviceId?: string;
  /** The project that a new chat begins in. */
  projectId: string | null;
  /** Its entry in the outbox. */
  entry?: string;
}

/**
 * Sends a message once `signedIn` has come true. Null when nothing was sent; the person has been told why, unless there
 * was nothing to send. Fails only with a `LockedThreadError` or a `NotAskedError`.
 */
export async function sendMessage(
  client: ConvexReactClient,
  signedIn: () => Promise<void>,
  message: OutgoingMessage,
  place: SendPlace,
): Promise<SentTurn | null> {
  const { attachments = [], chosen = sendChoice() } = message;
  if (!message.text.trim() && attachments.length === 0) return null;
  const send = (files: readonly SentAttachment[]) =>
    withSendOptions(chosen, (options) =>
      plainMutation(client, place.threadId, api.messages.sendUserMessage, argumentsOf(message, place, files, options), {
        optimisticUpdate: noteSendInList,
        ...carrying(place.entry),
      }),
    );
  try {
    await signedIn();
    return await untilDone(client, {
      async look() {
        if (await isAskedNoMore(client, place.entry)) throw new NotAskedError();
        return undefined;
      },
      call: () =>
        send(attachments).catch((error: unknown) => {
          if (carriesSizes(attachments) && refusedForSizes(error)) return send(withoutSizes(attachments));
          throw error;
        }),
    });
  } catch (error) {
    if (error instanceof LockedThreadError || error instanceof NotAskedError) throw error;
    tellFailure("Couldn't send your message", error);
    return null;
  }
}

/** Whether an entry has answers to a question that nobody waits for any more. Behind a lock nobody can tell. */
export async function isAskedNoMore(client: ConvexReactClient, id: string | undefined): Promise<boolean> {
  const entry = id === undefined ? undefined : waitingEntry(id);
  if (entry?.kind !== 'answers' || entry.threadId === null || hasLock(lockOf(client, entry.threadId))) return false;
  const rows = (await client.query(api.messages.listForThread, { threadId: entry.threadId })) as readonly ServerRow[];
  return !rows.some(({ sealed }) => sealed) && !isStillAsked(rows, entry);
}

function argumentsOf(
  { text, mentions, codeTarget }: OutgoingMessage,
  { threadId, temporary, deviceId, projectId }: SendPlace,
  attachments: readonly SentAttachment[],
  options: SendOptions,
) {
  const beginsThread = threadId === null && !temporary;
  return compact({
    threadId: threadId ?? undefined,
    content: text.trim(),
    attachments: attachments.length > 0 ? attachments : undefined,
    ...mentionsToWire(mentions),
    incognito: temporary || undefined,
    device: beginsThread ? deviceId : undefined,
    project: (beginsThread && projectId) || undefined,
    codeTarget: threadId === null ? undefined : codeTarget?.taskId,
    options,
  });
}

/** Older backends take no sizes of pictures. */
const carriesSizes = (attachments: readonly SentAttachment[]) =>
  attachments.some(({ width, height }) => width !== undefined || height !== undefined);

const refusedForSizes = (error: unknown) => refusesField(error, 'width') || refusesField(error, 'height');

const withoutSizes = (attachments: readonly SentAttachment[]) =>
  attachments.map(({ width: _, height: __, ...attachment }) => attachment);
