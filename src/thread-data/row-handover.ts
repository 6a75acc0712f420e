import type { ServerRow } from '@/message/server-row';

import type { ChatBook, PendingSend, SentTurn } from './chat-book';

/** Lets the placeholder rows of a message being sent turn into its server rows without a jump. */

export function noteBegun(book: ChatBook, { localId, attachments }: PendingSend): void {
  book.baselines.set(localId, book.seen);
  for (const { id, url } of attachments) if (url) book.previews.set(id, url);
}

export function noteSettled(
  book: ChatBook,
  send: PendingSend,
  { userMessageId, assistantId, streamId }: SentTurn,
): void {
  book.baselines.delete(send.localId);
  if (!book.keys.has(userMessageId)) book.keys.set(userMessageId, { key: send.localId });
  if (!book.keys.has(assistantId)) book.keys.set(assistantId, { key: send.replyLocalId, streamId });
}

export function noteDropped(book: ChatBook, { localId, attachments }: PendingSend, forgetPreviews: boolean): void {
  book.baselines.delete(localId);
  if (forgetPreviews) for (const { id } of attachments) book.previews.delete(id);
}

/** The list key of a server row. A reply that is written again counts as a new row. */
export function keyOf(book: ChatBook, { id, role, streamId }: ServerRow): string {
  const known = book.keys.get(id);
  if (!known) {
    if (role === 'assistant') book.keys.set(id, { key: id, streamId });
    return id;
  }
  if (role === 'user' || known.streamId === streamId) return known.key;
  const key = `${id}:${streamId}`;
  book.keys.set(id, { key, streamId });
  return key;
}

/**
 * Which server rows wait. While a send has not settled nobody knows which of the rows that came after it are its own,
 * so they stay behind its placeholders.
 */
export function heldBack(book: ChatBook, pending: readonly PendingSend[]): ((rowId: string) => boolean) | null {
  const baselines = pending.filter(({ sent }) => !sent).map(({ localId }) => book.baselines.get(localId));
  return baselines.length > 0 ? (rowId) => baselines.some((seen) => !seen?.has(rowId)) : null;
}
