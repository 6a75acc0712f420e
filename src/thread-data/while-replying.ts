import type { ConvexReactClient } from 'convex/react';
import type { OptimisticLocalStore } from 'convex/browser';

import { threadHost } from '@/app-state/thread-host';
import { describeConvexError } from '@/foundation/backend/errors';
import type { OutgoingMessage, SentAttachment } from '@/foundation/backend/message-parts';
import { compact } from '@/foundation/readers';
import { mentionsToWire } from '@/message/mentions';

import { findOutLocked } from './kept-threads';
import { writesLockedReply } from './locked-replies';
import { plainMutation } from './plain-calls';
import { queueApi } from './queue-api';
import { noteQueued, takeQueued } from './queued-here';
import { withSendOptions } from './send-options';
import { keepUntilDelivered } from './undelivered';

/** What is sent while a reply is written: words that steer it, or a message that waits for its end. */

export interface WaitingMessage {
  id: string;
  content: string;
  createdAt: number;
  attachments: readonly Pick<SentAttachment, 'id' | 'name' | 'size' | 'type'>[];
  model: string | null;
  /** It steers the reply under way. */
  steer: boolean;
  sender?: string;
}

/** Words can steer the reply under way. All else waits for its end. */
export type WhileReplyingWay = 'steer' | 'queue';

/** The person has been told why in a dialog, or is in another chat by now. */
const NOT_SENT = 'Your message wasn’t sent.';

/** The id of a message that the backend doesn't have yet. */
const SENDING = 'sending:';

/** What steers comes first: it is taken up first. */
export const inTurn = (waiting: readonly WaitingMessage[]) => [
  ...waiting.filter(({ steer }) => steer),
  ...waiting.filter(({ steer }) => !steer),
];

/** Gives null when the message went, else a sentence for the person. */
export async function sendWhileReplying(
  client: ConvexReactClient,
  threadId: string | null,
  way: WhileReplyingWay,
  { text, attachments = [], mentions, codeTarget }: OutgoingMessage,
): Promise<string | null> {
  if (threadId === null) return 'This chat hasn’t started yet.';
  // Both ways carry the words as they are.
  let isLocked: boolean;
  try {
    isLocked = await findOutLocked(client, threadId);
  } catch (error) {
    return refusalOf(error);
  }
  if (isLocked) {
    if (writesLockedReply(threadId)) return 'This thread is locked. Send your message once the reply has ended.';
    // Nobody writes the reply any more, so it would never end. An ordinary message stops it first.
    const message = { text, attachments, mentions, codeTarget };
    return (await threadHost()?.say(compact(message), threadId)) ? null : NOT_SENT;
  }

  const content = text.trim();
  const isSteer = way === 'steer' && attachments.length === 0 && !codeTarget;
  const row = {
    content,
    attachments: attachments.map(({ id, name, size, type }) => ({ id, name, size, type })),
    steer: isSteer,
  };
  const optimisticUpdate = (store: OptimisticLocalStore) =>
    changeWaiting(store, threadId, (waiting) => [
      ...waiting,
      { id: `${SENDING}${content.length}:${waiting.length}`, createdAt: Date.now(), model: null, ...row },
    ]);
  const over = keepUntilDelivered({ threadId, text: content, attachments });
  try {
    if (isSteer) await plainMutation(client, threadId, queueApi.steer, { threadId, content }, { optimisticUpdate });
    else {
      // Its turn may come before the answer.
      noteQueued(threadId, content);
      const message = {
        threadId,
        content,
        ...(attachments.length > 0 && { attachments }),
        ...mentionsToWire(mentions),
        ...(codeTarget && { codeTarget: codeTarget.taskId }),
      };
      await withSendOptions((options) =>
        plainMutation(client, threadId, queueApi.enqueue, { ...message, options }, { optimisticUpdate }),
      );
    }
    return null;
  } catch (error) {
    takeQueued(threadId, content);
    return refusalOf(error);
  } finally {
    over();
  }
}

function refusalOf(error: unknown): string {
  console.warn("Couldn't send a message while the reply was written.", error);
  return describeConvexError(error);
}

/** Takes a waiting message back. Gives null, or a sentence for the person when that failed. */
export async function removeWaiting(
  client: Pick<ConvexReactClient, 'mutation'>,
  threadId: string | null,
  queuedId: string,
): Promise<string | null> {
  if (queuedId.startsWith(SENDING)) return null;
  try {
    await client.mutation(
      queueApi.remove,
      { queuedId },
      {
        optimisticUpdate: (store) =>
          changeWaiting(store, threadId, (waiting) => waiting.filter(({ id }) => id !== queuedId)),
      },
    );
    return null;
  } catch (error) {
    console.warn("Couldn't take a waiting message back.", error);
    return describeConvexError(error);
  }
}

function changeWaiting(
  store: OptimisticLocalStore,
  threadId: string | null,
  change: (waiting: readonly WaitingMessage[]) => readonly WaitingMessage[],
): void {
  if (threadId === null) return;
  const waiting = store.getQuery(queueApi.listForThread, { threadId });
  if (Array.isArray(waiting)) store.setQuery(queueApi.listForThread, { threadId }, change(waiting));
}
