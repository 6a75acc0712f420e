import { isFormAnswer } from '@/message/questions';
import { isLocalId } from '@/thread-data/chat-book';
import type { DrawnRow } from '@/thread-data/merge-rows';

import { arrivedSince, type Arrivals } from './arrivals';
import { isVoiceRow, transcriptItems, type CallItem } from './call-items';

/** What a transcript tells one of its rows. */
export interface PlannedRow {
  kind: 'row';
  row: DrawnRow;
  /** It is the thread's last reply. */
  latest: boolean;
  fresh: boolean;
  /** The key of the message being sent that this reply answers. */
  answers: string | null;
  /** Another reply goes on under it. */
  carriedOn: boolean;
  /** The words only repeat the answers of the form above. */
  filesOnly: boolean;
  /**
   * The thread's last turn begins here, with a message that may have no row of its own. The transcript keeps its place:
   * always when this phone sent it, else only for someone who awaits it.
   */
  anchors: 'sent' | 'awaited' | null;
  /** The key of a message without a row of its own, whose place is in this one. */
  leadFor: string | null;
}

/** Somebody may have spoken in between. */
function writtenBefore(rows: readonly DrawnRow[], index: number): number {
  let place = index - 1;
  while (isVoiceRow(rows[place])) place -= 1;
  return place;
}

/**
 * Where the last turn of the thread begins: at the message that was sent last, or at a later reply that nobody has asked
 * for, such as the report of a session that has ended.
 */
export function lastTurn(rows: readonly DrawnRow[]): number {
  const isReplyAt = (index: number) => rows[index]?.message.role === 'assistant';
  const last = writtenBefore(rows, rows.length);
  if (isReplyAt(last) && isReplyAt(writtenBefore(rows, last))) return last;
  return rows.findLastIndex((row) => row.message.role === 'user' && !isVoiceRow(row));
}

/** The message that a reply answers, or that message itself. */
export function askedBefore(rows: readonly DrawnRow[], messageId: string): DrawnRow | undefined {
  const place = rows.findIndex(({ message }) => message.id === messageId);
  return rows.slice(0, place + 1).findLast((row) => row.message.role === 'user' && !isVoiceRow(row));
}

/** Lays out the rows from `start` on. The rows before it count where a row depends on others. */
export function planTranscript(
  rows: readonly DrawnRow[],
  start: number,
  arrivals: Arrivals,
): (PlannedRow | CallItem)[] {
  const isAnswer = (index: number) => {
    const row = rows[index];
    return row !== undefined && !isVoiceRow(row) && isFormAnswer(rows[writtenBefore(rows, index)]?.message, row.message);
  };
  // Without a line its place says that it has not been sent.
  const isHidden = (index: number) => isAnswer(index) && !hasFiles(rows[index]) && !rows[index]?.waits;

  const latest = rows.findLastIndex(({ message }) => message.role === 'assistant');
  const turn = lastTurn(rows);
  const begins = rows[turn];
  const anchors = begins && arrivedSince(arrivals, begins) ? (isLocalId(begins.key) ? 'sent' : 'awaited') : null;
  const lead = anchors && isHidden(turn) ? writtenBefore(rows, turn) : null;

  return transcriptItems(rows.slice(start)).flatMap((item): (PlannedRow | CallItem)[] => {
    if (item.kind === 'call') return [item];
    const { row } = item;
    const index = start + item.index;
    const filesOnly = isAnswer(index);
    if (isHidden(index)) return [];
    const isReply = row.message.role === 'assistant';
    const above = index > start ? rows[index - 1] : undefined;
    const below = rows[index + 1];
    return [
      {
        kind: 'row',
        row,
        latest: index === latest,
        fresh: arrivedSince(arrivals, row),
        answers: isReply && above?.pending && above.message.role === 'user' && !isHidden(index - 1) ? above.key : null,
        carriedOn: isReply && below?.message.role === 'assistant' && !isVoiceRow(below),
        filesOnly,
        anchors: index === turn || index === lead ? anchors : null,
        leadFor: index === lead ? (begins?.key ?? null) : null,
      },
    ];
  });
}

const hasFiles = (row: DrawnRow | undefined) =>
  row?.message.role === 'user' && (row.message.attachments?.length ?? 0) > 0;
