/*
 * Turns the host's answer about a pull request's conversation into one list, the oldest entry
 * first. Comments, threads and commits are read separately, each reader giving null for what it
 * can't use. Commits are then sorted and grouped, and everything is merged by time.
 */
import { text } from '@/foundation/readers';

import { actorOf, type Actor } from './actor';
import { messageOf, type MessageRecord } from './message-record';
import { threadOf, type ReviewThread } from './review-thread';
import { fieldsOf, listOf, readEach, textOf, timeOf } from './wire';

export interface CommitRecord {
  id: string;
  title: string;
  /**
   * 0 when the date can't be read, which puts the commit before all dated ones.
   */
  at: number;
  authors: Actor[];
}

/** One thing in a pull request's conversation. */
export type ActivityEntry =
  | { kind: 'message'; id: string; at: number; message: MessageRecord }
  | { kind: 'thread'; id: string; at: number; thread: ReviewThread }
  | { kind: 'commits'; id: string; at: number; commits: CommitRecord[] };

export interface Activity {
  /** The oldest first. */
  entries: ActivityEntry[];
  /** The host has comments or threads that the computer left out. */
  truncated: boolean;
}

/** Commits that follow each other sooner than this stand together. */
const COMMITS_APART = 600_000;

const byTime = (one: { at: number }, other: { at: number }) => one.at - other.at;

export function readPrActivity(value: unknown): Activity {
  const fields = fieldsOf(value) ?? {};
  const messages = readEach(fields.comments, readMessage);
  const threads = readEach([...listOf(fields.reviewThreads), ...listOf(fields.overviewThreads)], threadOf);
  // The prefixes keep ids of different kinds apart. A thread takes the time of its first message,
  // so `threadOf` must not give one without messages.
  const entries: ActivityEntry[] = [
    ...messages.map((message) => ({ kind: 'message' as const, id: `m:${message.id}`, at: message.at, message })),
    ...threads.map((thread) => ({ kind: 'thread' as const, id: `t:${thread.id}`, at: thread.messages[0]!.at, thread })),
    ...groupsOf(readEach(fields.commits, commitOf).sort(byTime)).map((commits) => {
      // The first commit dates the whole group and names it. Commits at 1,000 and 500,000 make one
      // entry at 1,000, so a message at 200,000 stands after both.
      const { id, at } = commits[0]!;
      return { kind: 'commits' as const, id: `c:${id}`, at, commits };
    }),
  ];
  return {
    entries: entries.sort(byTime),
    truncated: fields.commentsTruncated === true || fields.reviewThreadsTruncated === true,
  };
}

function readMessage(value: unknown): MessageRecord | null {
  const kind = fieldsOf(value)?.kind;
  // These stand in their threads.
  if (kind === 'review-comment') return null;
  const message = messageOf(value, kind === 'review' ? 'review' : 'comment');
  // A review without words or a verdict is left out, while a bare approval stays.
  const saysNothing = message?.kind === 'review' && !message.body.trim() && !message.verdict;
  return saysNothing ? null : message;
}

function commitOf(value: unknown): CommitRecord | null {
  const fields = fieldsOf(value);
  const id = text(fields?.oid);
  if (!fields || !id) return null;
  return {
    id,
    title: textOf(fields.messageHeadline),
    at: timeOf(fields.committedDate) ?? 0,
    authors: readEach(fields.authors, actorOf),
  };
}

/**
 * Needs the commits sorted by time. Each is compared with the one before it, not with the group's
 * first: 0, 500,000 and 1,000,000 stand together, and 1,700,000 begins a new group.
 */
function groupsOf(commits: readonly CommitRecord[]): CommitRecord[][] {
  const groups: CommitRecord[][] = [];
  // Makes the first commit open a group, so `groups.at(-1)` exists when it is pushed.
  let last = -Infinity;
  for (const commit of commits) {
    if (commit.at - last > COMMITS_APART) groups.push([]);
    groups.at(-1)!.push(commit);
    last = commit.at;
  }
  return groups;
}
