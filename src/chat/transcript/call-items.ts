import type { DrawnRow } from '@/thread-data/merge-rows';

/** What a transcript draws: a message, or a stretch of a voice call. */
type TranscriptItem = { kind: 'row'; row: DrawnRow; index: number } | CallItem;

export interface CallItem {
  kind: 'call';
  key: string;
  /** What was said, in order. */
  rows: DrawnRow[];
  /** How long the whole call took, in words. Only the first stretch of a call tells it. */
  length?: string;
}

const MINUTE_MS = 60_000;
/** A pause this long ends a call. */
export const CALL_GAP_MS = 10 * MINUTE_MS;

export const isVoiceRow = (row: DrawnRow | undefined) => row?.message.voice === true;

export function transcriptItems(rows: readonly DrawnRow[]): TranscriptItem[] {
  const items: TranscriptItem[] = [];
  /** The call under way: its first stretch, and all that was said in it. */
  let call: { first: CallItem; said: DrawnRow[] } | null = null;
  let open: CallItem | null = null;

  const endCall = () => {
    if (call) call.first.length = callLength(call.said);
    call = null;
    open = null;
  };

  rows.forEach((row, index) => {
    if (!isVoiceRow(row)) {
      // A reply of the chat may come in the midst of a call; a message of the person ends it.
      if (row.message.role === 'user') endCall();
      open = null;
      items.push({ kind: 'row', row, index });
      return;
    }
    const last = call?.said.at(-1);
    if (last && row.message.createdAt - last.message.createdAt >= CALL_GAP_MS) endCall();
    if (!open) {
      open = { kind: 'call', key: `call:${row.key}`, rows: [] };
      items.push(open);
    }
    call ??= { first: open, said: [] };
    open.rows.push(row);
    call.said.push(row);
  });
  endCall();
  return items;
}

/** The index of the first row of the call that an index falls into, so that no call is cut. */
export function callStart(rows: readonly DrawnRow[], index: number): number {
  if (!isVoiceRow(rows[index])) return index;
  let start = index;
  while (isVoiceRow(rows[start - 1])) start -= 1;
  return start;
}

export function callLength(rows: readonly DrawnRow[]): string {
  const began = rows[0]?.message.createdAt ?? 0;
  const lasted = Math.max(0, (rows.at(-1)?.message.createdAt ?? 0) - began);
  if (lasted < MINUTE_MS) return 'Under a minute';
  const minutes = Math.round(lasted / MINUTE_MS);
  if (minutes < 60) return `${minutes} min`;
  const rest = minutes % 60;
  return `${Math.floor(minutes / 60)} hr${rest > 0 ? ` ${rest} min` : ''}`;
}

/** A call as text to copy. */
export const callTranscript = (rows: readonly DrawnRow[]): string =>
  rows
    .map(({ message: { role, content } }) => ({ speaker: role === 'user' ? 'You' : 'Korvu', words: content.trim() }))
    .filter(({ words }) => words !== '')
    .map(({ speaker, words }) => `${speaker}: ${words}`)
    .join('\n\n');

export const sameLines = (one: readonly DrawnRow[], other: readonly DrawnRow[]) =>
  one.length === other.length && one.every((row, index) => row === other[index]);
