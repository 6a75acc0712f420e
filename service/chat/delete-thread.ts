import type { Writer } from '../backend/tables';
import { codeAsks, codeTasks } from './code-sessions';
import { messages, savedControls, streams, threads, waiting, type Message } from './rows';
import { secureAsks } from './secure-asks';

/** Deletes a thread with all that belongs to it. A reply under way ends without a word. */
export function deleteThread(db: Writer, threadId: string): void {
  for (const message of db.find(messages, { threadId })) deleteMessage(db, message);
  removeBeside(db, threadId);
  db.remove(threads, threadId);
}

export function deleteMessage(db: Writer, message: Message): void {
  db.remove(messages, message.id);
  removeStream(db, message);
  unsetControls(db, message.id);
}

/** Removes the text of a reply as it grew. Nothing but the reply leads to it, so it goes before another one takes its place. */
export function removeStream(db: Writer, { streamId }: Message): void {
  if (streamId) db.remove(streams, streamId);
}

/** Forgets what the person has set in the blocks of a reply. */
export function unsetControls(db: Writer, messageId: string): void {
  for (const { id } of db.find(savedControls, { messageId })) db.remove(savedControls, id);
}

/** Removes what a thread has beside its messages: what waits or was set in it, its code sessions and all that they ask. */
export function removeBeside(db: Writer, threadId: string): void {
  for (const kind of [waiting, savedControls, codeTasks, codeAsks, secureAsks] as (typeof waiting)[]) {
    for (const { id } of db.find(kind, { threadId })) db.remove(kind, id);
  }
}
