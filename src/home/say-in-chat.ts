import type { ConvexReactClient } from 'convex/react';

import type { ThreadHost } from '@/app-state/thread-host';
import { replyEnterPref } from '@/composer/composer-prefs';
import { tellFailure } from '@/foundation/tell-failure';
import { hasLock, lockOf } from '@/thread-data/locks';
import { writesLockedReply } from '@/thread-data/locked-replies';
import { isRunning } from '@/thread-data/thread-running';
import { sendWhileReplying } from '@/thread-data/while-replying';

import type { ChatSession } from './chat-session';

/** Sends a message in the open chat as the composer would: while a reply is written it steers that, or waits for its end. */
export const createSay =
  (client: ConvexReactClient, { chat, send }: Pick<ChatSession, 'chat' | 'send'>): ThreadHost['say'] =>
  async (message, threadId) => {
    const open = chat.get();
    if (threadId !== undefined && threadId !== open.threadId) return false;
    if (message.answering || !isBeingAnswered(client, open)) return send(message);
    const refusal = await sendWhileReplying(client, open.threadId, replyEnterPref.get(), message);
    if (refusal === null) return true;
    tellFailure("Couldn't send your message", refusal);
    return false;
  };

/** A locked thread's reply that no phone writes any more is stopped by the next message. */
const isBeingAnswered = (client: ConvexReactClient, { key, threadId }: { key: string; threadId: string | null }) =>
  isRunning(client, key, threadId) &&
  (threadId === null || !hasLock(lockOf(client, threadId)) || writesLockedReply(threadId));
