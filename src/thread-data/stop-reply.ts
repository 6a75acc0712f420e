import type { ConvexReactClient } from 'convex/react';

import { api } from '@/foundation/backend/api';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { threadApi } from '@/foundation/backend/thread-api';
import { record, text } from '@/foundation/readers';
import { lockedTurnOf } from '@/locked/locked-turns';
import { isLiveRow } from '@/message/message';
import { furthest } from '@/message/present-reply';
import type { ServerRow } from '@/message/server-row';
import { isWritten } from '@/message/written';

import { cachedRows } from './cached-rows';
import { hasLock, lockOf } from './locks';
import { stopLockedReply } from './locked-replies';
import { shownTextOf } from './shown-text';
import { wishToStop } from './stop-wish';

/** A picture that a reply is painting: the step that stands for it. */
export interface PaintUnderWay {
  messageId: string;
  phaseIndex: number;
}

const liveRows = (rows: readonly ServerRow[] = []) => rows.filter((row) => row.role === 'assistant' && isWritten(row) && isLiveRow(row));

/** The reply that is being written, wherever it stands: it may be an older one. What is said in a call is no such reply. */
export const findLiveRow = (rows: readonly ServerRow[] | undefined): ServerRow | undefined => liveRows(rows).at(-1);

/**
 * Stops the thread's reply where the person has read to, and the pictures that it paints. Of a reply that was not on
 * screen all that has arrived stays.
 */
export function stopLiveReply(client: ConvexReactClient, threadId: string): void {
  if (hasLock(lockOf(client, threadId))) return stopLockedReply(client, threadId);
  for (const row of liveRows(cachedRows(client, threadId))) stopReply(client, threadId, row);
}

/** The same for one reply. `unseen` is what it keeps when it was not on screen. */
export function stopReply(client: ConvexReactClient, threadId: string, row: ServerRow, unseen = arrivedText(client, row)): void {
  if (!isLiveRow(row)) return;
  // The words of a locked thread stay here, whatever the backend says of its lock.
  const content = lockedTurnOf(row.id) ? '' : (shownTextOf(row.id) ?? unseen);
  wishToStop(client, { threadId, messageId: row.id, streamId: row.streamId, content });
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

/** Comes true when the backend has stopped the picture. */
export const stopPaint = (
  client: Pick<ConvexReactClient, 'mutation'>,
  { messageId, phaseIndex }: PaintUnderWay,
): Promise<boolean> =>
  client.mutation(threadApi.messages.stopImageGeneration, { messageId, phaseIndex }).then(
    () => true,
    () => false,
  );
