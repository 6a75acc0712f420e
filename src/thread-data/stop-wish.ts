import type { ConvexReactClient } from 'convex/react';

import { api } from '@/foundation/backend/api';
import { isThreadGoneError } from '@/foundation/backend/errors';
import { isUpToDate } from '@/foundation/backend/line';
import { createWish } from '@/foundation/backend/wishes';
import { tellFailure } from '@/foundation/tell-failure';
import { isLiveRow } from '@/message/message';
import type { ServerRow } from '@/message/server-row';

import { awaitedValues } from './awaited-values';
import { hasLock, keepsWords, lockOf } from './locks';
import { finish } from './locked-writing';
import { plainMutation } from './plain-calls';

const FAILED = "Couldn't stop the reply";

interface Stop {
  threadId: string;
  messageId: string;
  /** The one writing of the reply that it stops. */
  streamId?: string;
  /** The text that the reply keeps. */
  content: string;
}

const isMeant = (row: ServerRow, { messageId, streamId }: Stop) =>
  row.id === messageId && isLiveRow(row) && (streamId === undefined || row.streamId === streamId);

const wish = createWish<Stop, readonly ServerRow[]>({
  name: 'stop',
  failed: FAILED,
  query: api.messages.listForThread,
  of: ({ threadId }) => ({ threadId }),
  about: ({ messageId }) => messageId,
  read: (rows, stop) => rows.some((row) => isMeant(row, stop)) || undefined,
  show: (rows, stop) =>
    rows.map((row) => {
      if (!isMeant(row, stop)) return row;
      const { sealed: _, ...shown } = row;
      return { ...shown, content: stop.content, status: 'stopped' };
    }),
  send(client, { threadId, messageId, content }) {
    if (hasLock(lockOf(client, threadId))) return finish(client, { threadId, assistantId: messageId }, { text: '', status: 'stopped' });
    return plainMutation(client, threadId, api.messages.updateAssistantMessage, { threadId, messageId, content, status: 'stopped' }, { atOnce: true });
  },
  isKept: (client, { threadId }) => keepsWords(client, threadId),
});

/**
 * Shows at once that a reply is stopped. Without a line that waits, and what the backend has ended or written anew by then
 * is left alone. No later message overtakes it.
 */
export function wishToStop(client: ConvexReactClient, stop: Stop): void {
  const isLate = !isUpToDate(client);
  const sending = wish(client, stop).catch((error: unknown) => {
    if (!isThreadGoneError(error)) tellFailure(FAILED, error);
  });
  if (!isLate) return;
  const key = `stop ${stop.messageId}`;
  awaitedValues.set(key, { threadId: stop.threadId, sending: sending.finally(() => awaitedValues.delete(key)) });
}
