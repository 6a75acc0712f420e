import { compact } from '@/foundation/readers';

import type { ActionName, MergeMethod, ReviewVerdict, UpdateMethod } from './allowed';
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
}

interface RunOptions {
  method?: MergeMethod;
  updateMethod?: UpdateMethod;
  /** The commit that the person saw when they decided. */
  headSha?: string;
}

export const placeFields = ({ projectId, host, repository, number }: CardRef) =>
  compact({ projectId, host: host || undefined, repository, number });

const call = (name: string, ref: CardRef, more: object = {}): PullRequest => ({
  tag: `pullRequests.${name}`,
  payload: { ...placeFields(ref), ...compact(more) },
});

function optionsOf(action: ActionName, { method, updateMethod = 'merge', headSha }: RunOptions) {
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
  run: (ref: CardRef, action: ActionName, options: RunOptions = {}) =>
    call('runAction', ref, { action, ...optionsOf(action, options) }),
  localPatch: (cwd: string, baseRef: string): PullRequest => ({
    tag: 'review.getDiffPreview',
    payload: { cwd, baseRef, sourceKind: 'branch-range' },
  }),
};
