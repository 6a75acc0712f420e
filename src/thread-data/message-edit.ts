import type { ConvexReactClient } from 'convex/react';

import { becameOf, tellWaits, untilDone } from '@/foundation/backend/line';
import { ChangedSinceRead, type Read } from '@/foundation/backend/read';
import { threadApi } from '@/foundation/backend/thread-api';
import { beginningOf } from '@/foundation/beginning-of';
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

/** True once the new words are stored. A text is what another device has made of the message since: the person has read it by now. */
export type Saved = boolean | string;

/** Tells why an edit wasn't saved. `now`: what the message says by now, where that is known. */
export function tellNotSaved(error: unknown, now: string | undefined): Saved {
  const isChanged = error instanceof ChangedSinceRead && now !== undefined;
  tellFailure("Couldn't save your edit", isChanged ? `Another device has changed the message. It says now: “${beginningOf(now, 500)}”` : error);
  return isChanged && now;
}

const { updateUserMessage, prepareAssistantRetryFromUser, listForThread } = threadApi.messages;

const saveWords = (client: ConvexReactClient, entry: string, edit: Edit & { read: Read }) =>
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
 * `over` is what the message said when the edit was begun. The person has been told of what failed. Fails only with a
 * `LockedThreadError`.
 */
export async function editMessage(client: ConvexReactClient, { threadId, messageId, content, over }: Edit & { over: string }): Promise<Saved> {
  // A later edit says what an earlier one on its way was to say, and stands on what was stored before both.
  const earlier = outbox.get().find((entry) => entry.kind === 'edit' && entry.messageId === messageId);
  const shown = cachedRows(client, threadId) ?? laidOutRows(threadId);
  const { former = over, streamId } = earlier ?? { streamId: stateOf(shown, messageId)?.streamId };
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
export async function deliverEdit(client: ConvexReactClient, id: string, isLeft = false): Promise<Saved> {
  const { threadId, messageId, text: content, ...entry }: Partial<OutboxEntry> = waitingEntry(id) ?? {};
  if (!threadId || messageId === undefined || content === undefined) return true;
  const edit: Pending = { ...entry, id, threadId, messageId, content, isLeft, isOver: () => waitingEntry(id) === undefined };
  let answeredIn: string | undefined;
  try {
    answeredIn = await storeWords(client, edit);
  } catch (error) {
    if (error instanceof LockedThreadError) throw error;
    if (edit.isOver()) return true;
    return tellNotSaved(error, error instanceof ChangedSinceRead ? (await stateNow(client, edit).catch(() => null))?.former : undefined);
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
  stateOf((await client.query(listForThread, { threadId })) as readonly ServerRow[], messageId);

/** Gives the stream of the reply that stands there by then: it answers the former words. */
async function storeWords(client: ConvexReactClient, edit: Pending): Promise<string | undefined> {
  const { id, threadId, messageId, content, former, replaced = [], receipt, isLeft, isOver } = edit;
  let { streamId } = edit;
  if (isLeft && receipt && (await becameOf(client, receipt))) return streamId;
  const wordsNow = async () => {
    const now = await stateNow(client, edit);
    if (!now) throw new Error('Somebody has deleted the message.');
    if (now.sealed) throw new LockedThreadError();
    streamId ??= now.streamId;
    return now.former;
  };
  const isKnown = (words = '') => former === undefined || [former, ...replaced].includes(words);
  const read = { was: former, now: () => wordsNow().then((words) => (isOver() ? null : isKnown(words) ? former : words)) };
  await untilDone(client, {
    isLeft,
    look: async () => (await wordsNow()) === content || isOver() || undefined,
    async call() {
      await saveWords(client, id, { threadId, messageId, content, read });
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
  const replyNow = async () => {
    const now = await stateNow(client, edit);
    return now && isStillIn(now, answeredIn) ? answeredIn : null;
  };
  const read = { was: answeredIn, now: replyNow };
  const unlessAnswered = (error: unknown) => {
    if (!(error instanceof ChangedSinceRead)) throw error;
    return true;
  };
  await untilDone(client, {
    isLeft,
    look: async () => isOver() || undefined,
    call: () => plainMutation(client, threadId, prepareAssistantRetryFromUser, { threadId, userMessageId: messageId, read }).then(() => true, unlessAnswered),
  });
  const { replyId } = stateOf(cachedRows(client, threadId), messageId) ?? {};
  if (replyId !== undefined) dropFormerValues(client, threadId, replyId);
}
