import { compact } from '@/foundation/readers';

import type { ActionName, MergeMethod, ReviewVerdict, UpdateMethod } from './allowed';
import type { PullDetail } from './detail';
import type { ReactionKind } from './message-record';

/** Names one pull request of one of the computer's projects. */
export interface CardRef {
  projectId: string;
  host?: string;
  repository: string;
  number: number;
}

/** What the computer is asked for. */
export interface PullRequest {
  tag: string;
  payload: object;
  /** What the person has read of the pull request, where that must still hold. */
  read?: PullAsRead;
}

/** What is merged, and into what. */
type PullAsRead = Pick<PullDetail, 'head' | 'base' | 'headSha'>;

export const branchesOf = ({ head, base }: PullAsRead) => `${head} → ${base}`;

interface RunOptions {
  method?: MergeMethod;
  updateMethod?: UpdateMethod;
}

export const placeFields = ({ projectId, host, repository, number }: CardRef) =>
  compact({ projectId, host: host || undefined, repository, number });

const call = (name: string, ref: CardRef, more: object = {}): PullRequest => ({
  tag: `pullRequests.${name}`,
  payload: { ...placeFields(ref), ...compact(more) },
});

function optionsOf(action: ActionName, { headSha }: PullAsRead, { method, updateMethod = 'merge' }: RunOptions) {
  // The computer refuses to merge commits that have been pushed since.
  if (action === 'merge' || action === 'enable-auto-merge') return { mergeMethod: method, expectedHeadSha: headSha };
  return action === 'update-branch' ? { updateMethod } : {};
}

export const prCalls = {
  detail: (ref: CardRef) => call('detail', ref),
  activity: (ref: CardRef) => call('activity', ref),
  checks: (ref: CardRef) => call('checks', ref),
  replies: (ref: CardRef, threadId: string, cursor?: string) => call('threadComments', ref, { threadId, cursor }),
  /** Lets the computer forget what it keeps of the pull request. */
  invalidate: (ref: CardRef): PullRequest => ({
    tag: 'pullRequests.invalidate',
    payload: { reference: placeFields(ref) },
  }),
  comment: (ref: CardRef, body: string) => call('comment', ref, { body }),
  reply: (ref: CardRef, threadId: string, body: string) => call('replyToThread', ref, { threadId, body }),
  resolve: (ref: CardRef, threadId: string, resolved: boolean) =>
    call('setThreadResolution', ref, { threadId, resolved }),
  react: (ref: CardRef, subjectId: string, content: ReactionKind, reacted: boolean) =>
    call('setReaction', ref, { subjectId, content, reacted }),
  review: (ref: CardRef, verdict: ReviewVerdict, body: string, expectedHeadSha?: string) =>
    call('submitReview', ref, { expectedHeadSha, verdict, body, comments: [] }),
  run: (ref: CardRef, action: ActionName, read: PullAsRead, options: RunOptions = {}): PullRequest => ({
    ...call('runAction', ref, { action, ...optionsOf(action, read, options) }),
    read,
  }),
  localPatch: (cwd: string, baseRef: string): PullRequest => ({
    tag: 'review.getDiffPreview',
    payload: { cwd, baseRef, sourceKind: 'branch-range' },
  }),
};
