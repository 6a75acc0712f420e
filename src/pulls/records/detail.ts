/*
 * Reads the host's answer about one pull request into a record with settled values. Only the title
 * and the number are indispensable; other fields fall back to an empty, zero, unknown or absent
 * value. The state, draft, mergeability and auto-merge are settled first, since the allowed
 * actions are worked out from them.
 */
import { compact, text } from '@/foundation/readers';
import { marked } from '@/message/readers/tolerant';

import { actorOf, type Actor } from './actor';
import { allowedIn, type Allowed } from './allowed';
import { checksOf, type Check } from './checks';
import { countOf, fieldsOf, readEach, textOf, timeOf, webLink } from './wire';

export interface PullDetail {
  number: number;
  repository: string;
  title: string;
  /** In the host's markdown. */
  body: string;
  /** Empty when unknown. */
  url: string;
  /**
   * Null when the host gives no login.
   */
  author: Actor | null;
  state: 'open' | 'closed' | 'merged';
  draft: boolean;
  mergeable: 'mergeable' | 'conflicting' | 'unknown';
  added: number;
  removed: number;
  files: number;
  /** The branch that would be merged, and the one it would go into. */
  head: string;
  base: string;
  /**
   * Goes along with a merge as the expected commit, so that what gets merged is what was read.
   */
  headSha?: string;
  /**
   * 0 when unknown, as is `updatedAt`; the two dates below are left out instead.
   */
  createdAt: number;
  updatedAt: number;
  mergedAt?: number;
  closedAt?: number;
  reviewers: Actor[];
  labels: { name: string; color?: string }[];
  checks: Check[];
  /** The login of the account that the computer uses at the host. */
  viewer?: string;
  /** How many commits of the base branch the head lacks. */
  behindBy?: number;
  autoMerge?: true;
  allowed: Allowed;
}

export function readPrDetail(value: unknown): PullDetail | null {
  const fields = fieldsOf(value);
  const title = text(fields?.title);
  const number = countOf(fields?.number);
  // A number of 0 is refused like a missing one.
  if (!fields || !title || !number) return null;

  const { mergeability } = fields;
  // Any other word, or none, is read as open.
  const state: PullDetail['state'] = fields.state === 'merged' || fields.state === 'closed' ? fields.state : 'open';
  const draft = fields.isDraft === true;
  // Words that aren't known count as 'unknown', which leaves the account without update methods.
  const mergeable: PullDetail['mergeable'] =
    mergeability === 'mergeable' || mergeability === 'conflicting' ? mergeability : 'unknown';
  const autoMerge = marked(fields.autoMergeEnabled);
  // `behindBy` turns 0 into undefined, so it is there only when the head lacks commits, whereas
  // the line and file counts keep their 0. `allowedIn` gets the settled values along with the raw
  // fields, so the actions offered agree with the state shown.
  return compact({
    number,
    repository: textOf(fields.repository),
    title,
    body: textOf(fields.body),
    url: webLink(fields.url) ?? '',
    author: actorOf(fields.author),
    state,
    draft,
    mergeable,
    added: countOf(fields.additions),
    removed: countOf(fields.deletions),
    files: countOf(fields.changedFiles),
    head: textOf(fields.headBranch),
    base: textOf(fields.baseBranch),
    headSha: text(fields.headSha),
    createdAt: timeOf(fields.createdAt) ?? 0,
    updatedAt: timeOf(fields.updatedAt) ?? 0,
    mergedAt: timeOf(fields.mergedAt),
    closedAt: timeOf(fields.closedAt),
    reviewers: readEach(fields.reviewers, actorOf),
    labels: readEach(fields.labels, labelOf),
    checks: checksOf(fields.checks),
    viewer: text(fields.viewer),
    behindBy: countOf(fields.behindBy) || undefined,
    autoMerge,
    allowed: allowedIn(fields, { state, draft, autoMerge, mergeable }),
  });
}

/**
 * A label without a name gives null and so stays out of the list; the colour may be missing.
 */
function labelOf(value: unknown) {
  const fields = fieldsOf(value);
  const name = text(fields?.name);
  return name ? compact({ name, color: text(fields?.color) }) : null;
}
