import type { Writer } from '../backend/tables';
import { messages, savedControls, streams, threads, waiting } from './rows';

/** Deletes a thread with all that belongs to it. A reply under way ends without a word. */
export function deleteThread(db: Writer, threadId: string): void {
  for (const { id, streamId } of db.find(messages, { threadId })) {
    db.remove(messages, id);
    if (streamId) db.remove(streams, streamId);
  }
  for (const { id } of db.find(waiting, { threadId })) db.remove(waiting, id);
  for (const { id } of db.find(savedControls, { threadId })) db.remove(savedControls, id);
  db.remove(threads, threadId);
}
