import type { ConvexReactClient } from 'convex/react';

import type { ThreadHost } from '@/app-state/thread-host';
import { replyEnterPref } from '@/composer/composer-prefs';
import { tellFailure } from '@/foundation/tell-failure';
import { isRunning } from '@/thread-data/thread-running';
import { endsReply, sendWhileReplying } from '@/thread-data/while-replying';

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

const isBeingAnswered = (client: ConvexReactClient, { key, threadId }: { key: string; threadId: string | null }) =>
  isRunning(client, key, threadId) && !(threadId !== null && endsReply(client, threadId));
