import { forgetOnSignOut } from '@/foundation/forget-user';

/** By thread, the words that were sent from this phone to wait for the end of a reply. */
const queued = new Map<string, string[]>();

forgetOnSignOut('queued messages', () => queued.clear());

export function noteQueued(threadId: string, content: string): void {
  queued.set(threadId, [...(queued.get(threadId) ?? []), content]);
}

/** Whether a message that has come into the thread had waited for its turn since it was sent from here. Told once. */
export function takeQueued(threadId: string, content: string): boolean {
  const waiting = queued.get(threadId) ?? [];
  const place = waiting.indexOf(content);
  if (place < 0) return false;
  const left = waiting.filter((_, index) => index !== place);
  if (left.length > 0) queued.set(threadId, left);
  else queued.delete(threadId);
  return true;
}
