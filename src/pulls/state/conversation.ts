import { startOfDay } from '@/foundation/thread-dates';

import type { ActivityEntry } from '../records/activity';
import type { Actor } from '../records/actor';
import type { MessageRecord } from '../records/message-record';
import type { RepliesPage, ReviewThread } from '../records/review-thread';

/** Messages of one person that come sooner after each other than this stand together. */
const TOGETHER = 300_000;

/** The thread with a further page of its replies, which was asked for with the cursor `sent`. */
export function addReplies(thread: ReviewThread, page: RepliesPage, sent = thread.cursor): ReviewThread {
  const messages = new Map(thread.messages.map((message) => [message.id, message]));
  for (const message of page.messages) messages.set(message.id, message);
  const { cursor: _, ...rest } = thread;
  const more = Math.max(0, thread.more - (messages.size - thread.messages.length));
  // A host that answers with the same cursor again has no further page.
  const cursor = page.cursor === sent ? undefined : page.cursor;
  return { ...rest, messages: [...messages.values()], more, ...(cursor && { cursor }) };
}

export function commentCount(entries: readonly ActivityEntry[]): number {
  return entries.reduce((sum, entry) => {
    if (entry.kind === 'thread') return sum + entry.thread.messages.length + entry.thread.more;
    return entry.kind === 'message' && entry.message.body.trim() ? sum + 1 : sum;
  }, 0);
}

/** The same text for times of the same day here. */
export const dayOf = (time: number) => (time ? String(startOfDay(time)) : '');

/** Whether a message joins the one before it. */
export function groupedWith(before: MessageRecord | undefined, { author, at, verdict }: MessageRecord): boolean {
  if (!before?.author || before.author.login !== author?.login || before.verdict || verdict) return false;
  const apart = at - before.at;
  return apart >= 0 && apart < TOGETHER && dayOf(before.at) === dayOf(at);
}

/** Who takes part, the author of the pull request first. */
export function participants(author: Actor | null | undefined, entries: readonly ActivityEntry[]): Actor[] {
  const people = new Map<string, Actor>();
  for (const person of [author, ...entries.flatMap(peopleOf)]) if (person) people.set(person.login, person);
  return [...people.values()];
}

function peopleOf(entry: ActivityEntry): readonly (Actor | null)[] {
  if (entry.kind === 'commits') return entry.commits.flatMap(({ authors }) => authors);
  return entry.kind === 'thread' ? entry.thread.messages.map((message) => message.author) : [entry.message.author];
}
