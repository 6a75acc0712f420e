import type { ConvexReactClient } from 'convex/react';

import { api } from '@/foundation/backend/api';
import type { SentAttachment } from '@/foundation/backend/message-parts';
import { compact } from '@/foundation/readers';

import type { SentTurn } from './chat-book';
import { mentionsToWire, type SentMentions } from './mentions';
import { refusesField, withSendOptions, type SendOptions } from './send-options';
import { tellFailure } from './tell-failure';
import { noteSendInList } from './thread-list-update';

/** A message as the chat hands it over. */
export interface SendRequest {
  text: string;
  attachments: readonly SentAttachment[];
  /** Null for a chat that has no thread yet. */
  threadId: string | null;
  mentions?: SentMentions;
  temporary: boolean;
  /** The computer chosen for a new chat. */
  deviceId?: string;
  /** The project that a new chat begins in. */
  projectId: string | null;
  /** The task of the code session that the message is meant for. */
  codeTarget?: string;
}

/**
 * Sends a message once `signedIn` has come true. Null when nothing was sent; the person has been told why, unless there
 * was nothing to send.
 *
 * The client itself carries a send over a lost connection and never runs it twice. Here it is repeated only after the
 * backend has refused it.
 */
export async function sendMessage(
  client: Pick<ConvexReactClient, 'mutation'>,
  signedIn: () => Promise<void>,
  request: SendRequest,
): Promise<SentTurn | null> {
  const { attachments } = request;
  if (!request.text.trim() && attachments.length === 0) return null;
  const send = (files: readonly SentAttachment[]) =>
    withSendOptions((options) =>
      client.mutation(api.messages.sendUserMessage, argumentsOf(request, files, options), {
        optimisticUpdate: noteSendInList,
      }),
    );
  try {
    await signedIn();
    return await send(attachments).catch((error: unknown) => {
      if (carriesSizes(attachments) && refusedForSizes(error)) return send(withoutSizes(attachments));
      throw error;
    });
  } catch (error) {
    tellFailure("Couldn't send your message", error);
    return null;
  }
}

function argumentsOf(
  { text, threadId, mentions, temporary, deviceId, projectId, codeTarget }: SendRequest,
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
    codeTarget: threadId === null ? undefined : codeTarget,
    options,
  });
}

/** Older backends take no sizes of pictures. */
export const carriesSizes = (attachments: readonly SentAttachment[]) =>
  attachments.some(({ width, height }) => width !== undefined || height !== undefined);

export const refusedForSizes = (error: unknown) => refusesField(error, 'width') || refusesField(error, 'height');

export const withoutSizes = (attachments: readonly SentAttachment[]) =>
  attachments.map(({ width: _, height: __, ...attachment }) => attachment);
