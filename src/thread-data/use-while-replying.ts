import { useConvex } from 'convex/react';

import type { OutgoingMessage } from '@/foundation/backend/message-parts';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { useStore } from '@/foundation/store';

import { outbox } from './outbox';
import { queueApi } from './queue-api';
import {
  inOrder,
  onTheirWay,
  removeWaiting,
  sendWhileReplying,
  stillWanted,
  type WaitingMessage,
  type WhileReplyingWay,
  type WrittenIn,
} from './while-replying';

/** What waits for the end of a chat's reply, and how to add to it and take back. */
export function useWhileReplying(chat: WrittenIn) {
  const { threadId } = chat;
  const client = useConvex();
  const answer = useLiveQuery(queueApi.listForThread, threadId === null ? null : { threadId });
  const entries = useStore(outbox);
  const listed = stillWanted(Array.isArray(answer) ? (answer as WaitingMessage[]) : [], entries, threadId);
  const waiting = inOrder([...listed, ...onTheirWay(entries, chat)]);
  return {
    waiting,
    send: (way: WhileReplyingWay, message: OutgoingMessage) => sendWhileReplying(client, threadId, way, message),
    remove: (queuedId: string) => removeWaiting(client, threadId, queuedId),
  };
}
