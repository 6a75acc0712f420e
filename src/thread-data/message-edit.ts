import type { ConvexReactClient } from 'convex/react';

import { freshAnswer } from '@/foundation/backend/fresh-answer';
import { becameOf, tellWaits, untilDone } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { tellFailure } from '@/foundation/tell-failure';
import type { ServerRow } from '@/message/server-row';

import { cachedRows } from './cached-rows';
import { laidOutRows } from './chat-book';
import { isStillIn } from './editions';
import { dropFormerValues } from './former-values';
import { keepsWords } from './locks';
import { changeRow } from './optimistic-rows';
import { carrying, endEntry, markEntry, outbox, putInOutbox, waitingEntry, type OutboxEntry } from './outbox';
import { LockedThreadError, plainMutation } from './plain-calls';

/** Changing a message is two calls: its new words, and then the new reply to them. */

export const NO_NEW_REPLY = "Couldn't write a new reply";

interface Edit {
  threadId: string;
  messageId: string;
  content: string;
}

const { updateUserMessage, prepareAssistantRetryFromUser, listForThread } = threadApi.messages;

const saveWords = (client: ConvexReactClient, entry: string, edit: Edit) =>
  plainMutation(client, edit.threadId, updateUserMessage, edit, {
    ...carrying(entry),
    optimisticUpdate: (store) =>
      changeRow(store, edit.threadId, edit.messageId, (row) => ({ ...row, content: edit.content })),
  });

/** What a message says, and in which stream the reply to it grows: another one once it is written again. */
function stateOf(rows: readonly ServerRow[] | undefined, messageId: string) {
  const place = rows?.findIndex(({ id }) => id === messageId) ?? -1;
  const next = rows?.[place + 1];
  if (place < 0) return null;
  const reply = next?.role === 'assistant' ? next : undefined;
  const { content: former, sealed } = rows?.[place] ?? {};
  return { former, sealed, replyId: reply?.id, streamId: reply?.streamId };
}

/**
 * Comes true when the new words are stored. The person has been told of what failed. Fails only with a `LockedThreadError`.
 */
export async function editMessage(client: ConvexReactClient, { threadId, messageId, content }: Edit): Promise<boolean> {
  // A later edit says what an earlier one on its way was to say, and stands on what was stored before both.
  const earlier = outbox.get().find((entry) => entry.kind === 'edit' && entry.messageId === messageId);
  const shown = cachedRows(client, threadId) ?? laidOutRows(threadId);
  const { former, streamId } = earlier ?? stateOf(shown, messageId) ?? {};
  const replaced = earlier && [...(earlier.replaced ?? []), earlier.text];
  const id = putInOutbox(
    { kind: 'edit', threadId, messageId, text: content, attachments: [], former, replaced, streamId },
    { isKept: keepsWords(client, threadId) },
  );
  if (earlier) endEntry(earlier.id);
  try {
    return await tellWaits(client, deliverEdit(client, id), () => markEntry(id, { waits: true }));
  } finally {
    endEntry(id);
  }
}

/** Makes an edit, or what an earlier run of the app has left of it. The same outcomes as above. */
export async function deliverEdit(client: ConvexReactClient, id: string, isLeft = false): Promise<boolean> {
  const { threadId, messageId, text: content, ...entry }: Partial<OutboxEntry> = waitingEntry(id) ?? {};
  if (!threadId || messageId === undefined || content === undefined) return true;
  const edit: Pending = { ...entry, id, threadId, messageId, content, isLeft, isOver: () => waitingEntry(id) === undefined };
  let answeredIn: string | undefined;
  try {
    answeredIn = await storeWords(client, edit);
  } catch (error) {
    if (error instanceof LockedThreadError) throw error;
    tellFailure("Couldn't save your edit", error);
    return false;
  }
  try {
    if (!edit.isOver()) await renewReply(client, edit, answeredIn);
  } catch (error) {
    // The new words are stored by then, so they don't come back.
    tellFailure(NO_NEW_REPLY, error);
  }
  return true;
}

interface Pending extends Edit, Pick<OutboxEntry, 'id' | 'former' | 'replaced' | 'streamId' | 'receipt'> {
  isLeft: boolean;
  /** A later edit has taken its place, or its person has left. */
  isOver: () => boolean;
}

const stateNow = async (client: ConvexReactClient, { threadId, messageId }: Edit) =>
  stateOf((await freshAnswer(client, listForThread, { threadId })) as readonly ServerRow[], messageId);

/** Gives the stream of the reply that stands there by then: it answers the former words. */
async function storeWords(client: ConvexReactClient, edit: Pending): Promise<string | undefined> {
  const { id, threadId, messageId, content, former, replaced = [], receipt, isLeft, isOver } = edit;
  let { streamId } = edit;
  if (isLeft && receipt && (await becameOf(client, receipt))) return streamId;
  await untilDone(client, {
    isLeft,
    async look() {
      const now = await stateNow(client, edit);
      if (isOver() || now?.former === content) return true;
      if (!now) throw new Error('Somebody has deleted the message.');
      if (now.sealed) throw new LockedThreadError();
      if (former !== undefined && ![former, ...replaced].includes(now.former ?? '')) throw new Error('The message was changed on another device.');
      streamId ??= now.streamId;
      return undefined;
    },
    async call() {
      await saveWords(client, id, { threadId, messageId, content });
      // An earlier edit may have had one written meanwhile.
      streamId = stateOf(cachedRows(client, threadId), messageId)?.streamId ?? streamId;
      return true;
    },
  });
  return streamId;
}

/** Has a reply written to the new words, unless there is one by now. */
async function renewReply(client: ConvexReactClient, edit: Pending, answeredIn: string | undefined): Promise<void> {
  const { threadId, messageId, isLeft, isOver } = edit;
  await untilDone(client, {
    isLeft,
    async look() {
      const now = await stateNow(client, edit);
      return isOver() || !now || !isStillIn(now, answeredIn) || undefined;
    },
    call: async () => (await plainMutation(client, threadId, prepareAssistantRetryFromUser, { threadId, userMessageId: messageId }), true),
  });
  const { replyId } = stateOf(cachedRows(client, threadId), messageId) ?? {};
  if (replyId !== undefined) dropFormerValues(client, threadId, replyId);
}
