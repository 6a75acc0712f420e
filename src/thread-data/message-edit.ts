import type { ConvexReactClient } from 'convex/react';

import { freshAnswer } from '@/foundation/backend/fresh-answer';
import { untilDone } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { tellFailure } from '@/foundation/tell-failure';
import type { ServerRow } from '@/message/server-row';

import { cachedRows } from './cached-rows';
import { dropFormerValues } from './former-values';
import { keepsWords } from './locks';
import { changeRow } from './optimistic-rows';
import { endEntry, outbox, putInOutbox, waitingEntry, type OutboxEntry } from './outbox';
import { plainMutation } from './plain-calls';

/** Changing a message is two calls: its new words, and then the new reply to them. */

export const NO_NEW_REPLY = "Couldn't write a new reply";

interface Edit {
  threadId: string;
  messageId: string;
  content: string;
}

const { updateUserMessage, prepareAssistantRetryFromUser, listForThread } = threadApi.messages;

const saveWords = (client: ConvexReactClient, edit: Edit) =>
  plainMutation(client, edit.threadId, updateUserMessage, edit, {
    optimisticUpdate: (store) =>
      changeRow(store, edit.threadId, edit.messageId, (row) => ({ ...row, content: edit.content })),
  });

/** The new words are stored by then, so a failure doesn't bring them back. */
async function writeReply(client: ConvexReactClient, { threadId, messageId }: Omit<Edit, 'content'>) {
  try {
    await plainMutation(client, threadId, prepareAssistantRetryFromUser, { threadId, userMessageId: messageId });
  } catch (error) {
    return tellFailure(NO_NEW_REPLY, error);
  }
  const { replyId } = stateOf(cachedRows(client, threadId), messageId) ?? {};
  if (replyId !== undefined) dropFormerValues(client, threadId, replyId);
}

/** What a message says, and in which stream the reply to it grows: another one once it is written again. */
function stateOf(rows: readonly ServerRow[] | undefined, messageId: string) {
  const place = rows?.findIndex(({ id }) => id === messageId) ?? -1;
  const next = rows?.[place + 1];
  if (place < 0) return null;
  const reply = next?.role === 'assistant' ? next : undefined;
  return { former: rows?.[place]?.content, replyId: reply?.id, streamId: reply?.streamId };
}

/** Comes true when the new words are stored. The person has been told of what failed. */
export async function editMessage(client: ConvexReactClient, edit: Edit): Promise<boolean> {
  const { threadId, messageId, content } = edit;
  // A later edit says what an earlier one on its way was to say, and stands on what was stored before both.
  const earlier = outbox.get().find((entry) => entry.kind === 'edit' && entry.messageId === messageId);
  const { former, streamId } = earlier ?? stateOf(cachedRows(client, threadId), messageId) ?? {};
  const entry = putInOutbox(
    { kind: 'edit', threadId, messageId, text: content, attachments: [], former, streamId },
    { isKept: keepsWords(client, threadId) },
  );
  if (earlier) endEntry(earlier.id);
  try {
    await untilDone(client, {
      async look() {
        const now = stateOf((await freshAnswer(client, listForThread, { threadId })) as readonly ServerRow[], messageId);
        if (!now) throw new Error('Somebody has deleted the message.');
        if (now.former === content || waitingEntry(entry) === undefined) return true;
        if (former !== undefined && now.former !== former) throw new Error('The message was changed on another device.');
        return undefined;
      },
      call: async () => (await saveWords(client, edit), true),
    });
  } catch (error) {
    endEntry(entry);
    tellFailure("Couldn't save your edit", error);
    return false;
  }
  await writeReply(client, edit);
  endEntry(entry);
  return true;
}

/**
 * Makes up for what is left of an edit that the app was closed over. False when the backend refuses the words, or when
 * somebody has deleted the message or changed it otherwise since then.
 */
export async function makeUpEdit(client: ConvexReactClient, entry: OutboxEntry): Promise<boolean> {
  const { threadId, messageId, text, former, streamId } = entry;
  if (threadId === null || messageId === undefined) return true;
  const now = stateOf((await freshAnswer(client, listForThread, { threadId })) as readonly ServerRow[], messageId);
  // The person may have changed the message again meanwhile.
  if (!waitingEntry(entry.id)) return true;
  if (!now) return false;
  const isSaved = now.former === text;
  if (!isSaved && now.former !== former) return false;
  try {
    if (!isSaved) await saveWords(client, { threadId, messageId, content: text });
  } catch (error) {
    tellFailure("Couldn't save your edit", error);
    return false;
  }
  if (!isSaved || now.streamId === streamId) await writeReply(client, { threadId, messageId });
  return true;
}
