/*
 * Reads one comment, review or line comment of unknown shape into a `MessageRecord`. `messageOf`
 * refuses a value that is no plain object or has no id, and gives its other fields a fallback, so
 * a message with a broken date or author still comes through. Reactions pass through `reactionOf`
 * one at a time, and a bad one is dropped without harm to its message.
 */
import { compact, text } from '@/foundation/readers';

import { actorOf, type Actor } from './actor';
import { countOf, fieldsOf, readEach, textOf, timeOf, webLink, wordsIn } from './wire';

export const PR_REACTIONS = ['thumbs-up', 'thumbs-down', 'laugh', 'hooray', 'confused', 'heart', 'rocket', 'eyes'] as const;
export type ReactionKind = (typeof PR_REACTIONS)[number];

export interface Reaction {
  kind: ReactionKind;
  count: number;
  /** The account that the computer uses at the host reacted so. */
  mine: boolean;
  /** Who reacted, by login. */
  others: string[];
}

export type Verdict = 'approved' | 'changes-requested' | 'dismissed';

/** A comment on the conversation, a review, or a comment in a thread about a line. */
export interface MessageRecord {
  id: string;
  kind: 'comment' | 'review' | 'line';
  author: Actor | null;
  body: string;
  /** In milliseconds; 0 when unknown. */
  at: number;
  edited: boolean;
  url?: string;
  verdict?: Verdict;
  reactions: Reaction[];
}

/**
 * `messageOf` lowers the state before it looks here, so keys must be lower case.
 * `CHANGES_REQUESTED` finds `changes-requested`; a state without an entry, such as `COMMENTED`,
 * leaves the message without a verdict.
 */
const VERDICTS = new Map<string, Verdict>([
  ['approved', 'approved'],
  ['changes_requested', 'changes-requested'],
  ['changes-requested', 'changes-requested'],
  ['dismissed', 'dismissed'],
]);

export function messageOf(value: unknown, kind: MessageRecord['kind']): MessageRecord | null {
  const fields = fieldsOf(value);
  const id = text(fields?.id);
  if (!fields || !id) return null;
  return compact({
    id,
    kind,
    author: actorOf(fields.author),
    body: textOf(fields.body),
    at: timeOf(fields.createdAt) ?? 0,
    edited: timeOf(fields.editedAt) !== undefined,
    url: webLink(fields.url),
    verdict: VERDICTS.get(textOf(fields.reviewState).toLowerCase()),
    reactions: readEach(fields.reactions, reactionOf),
  });
}

function reactionOf(value: unknown): Reaction | null {
  const fields = fieldsOf(value);
  const kind = PR_REACTIONS.find((known) => known === fields?.content);
  const count = countOf(fields?.count);
  if (!fields || !kind || count < 1) return null;
  return { kind, count, mine: fields.viewerHasReacted === true, others: wordsIn(fields.actors) };
}
