import type { ConvexReactClient } from 'convex/react';

import { api } from '@/foundation/backend/api';
import { isCutOff } from '@/foundation/backend/errors';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { threadApi } from '@/foundation/backend/thread-api';
import { record, text } from '@/foundation/readers';
import { tellFailure } from '@/foundation/tell-failure';
import { isLiveRow } from '@/message/message';
import { furthest } from '@/message/present-reply';
import type { ServerRow } from '@/message/server-row';
import { isWritten } from '@/message/written';

import { cachedRows } from './cached-rows';
import { hasLock, lockOf } from './locks';
import { stopLockedReply } from './locked-replies';
import { changeRow } from './optimistic-rows';
import { plainMutation } from './plain-calls';
import { shownTextOf } from './shown-text';
import { stopInTime } from './stop-in-time';

/** A picture that a reply is painting: the step that stands for it. */
export interface PaintUnderWay {
  messageId: string;
  phaseIndex: number;
}

/** The reply that is being written. What is said in a call is no such reply. */
export function findLiveRow(rows: readonly ServerRow[] | undefined): ServerRow | undefined {
  const last = rows?.findLast((row) => row.role === 'assistant' && isWritten(row));
  return last && isLiveRow(last) ? last : undefined;
}

/**
 * Stops the thread's reply where the person has read to, and the pictures that it paints. Of a reply that was not on
 * screen all that has arrived stays, unless `unseen` says what does.
 */
export function stopLiveReply(client: ConvexReactClient, threadId: string, unseen?: string): void {
  if (hasLock(lockOf(client, threadId))) return stopLockedReply(client, threadId);
  const row = findLiveRow(cachedRows(client, threadId));
  if (!row) return;
  stopRow(client, threadId, row.id, shownTextOf(row.id) ?? unseen ?? arrivedText(client, row));
  for (const paint of paintsUnderWay(row)) void stopPaint(client, paint);
}

/** The stream is ahead of its row, if the client follows it. */
function arrivedText(client: ConvexReactClient, { content, streamId }: ServerRow): string {
  const body = streamId ? record(heldAnswer(client, api.messages.getStreamBody, { streamId })) : null;
  return furthest(content, text(body?.text));
}

function paintsUnderWay({ id, phases }: ServerRow): PaintUnderWay[] {
  if (!Array.isArray(phases)) return [];
  return phases.flatMap((phase, phaseIndex) => {
    const { kind, pending, stopped } = record(phase) ?? {};
    return kind === 'image' && pending === true && stopped !== true ? [{ messageId: id, phaseIndex }] : [];
  });
}

/** Marks a reply as stopped, with the text that it keeps. */
export function stopRow(client: ConvexReactClient, threadId: string, messageId: string, content: string): void {
  const stopped = { content, status: 'stopped' };
  const change = (row: ServerRow) => ({ ...row, ...stopped });
  stopInTime(client, { threadId, messageId, change }, () =>
    plainMutation(
      client,
      threadId,
      api.messages.updateAssistantMessage,
      { threadId, messageId, ...stopped },
      { atOnce: true, optimisticUpdate: (store) => changeRow(store, threadId, messageId, change) },
    ).catch((error: unknown) => {
      // It was taken back with the roll back that it belongs to, which tells of it.
      if (!isCutOff(error)) tellFailure("Couldn't stop the reply", error);
    }),
  );
}

/** Comes true when the backend has stopped the picture. */
export const stopPaint = (
  client: Pick<ConvexReactClient, 'mutation'>,
  { messageId, phaseIndex }: PaintUnderWay,
): Promise<boolean> =>
  client.mutation(threadApi.messages.stopImageGeneration, { messageId, phaseIndex }).then(
    () => true,
    () => false,
  );
