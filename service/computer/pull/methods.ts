/*
 * Answers the coding tool's pull request methods from one stored pull request and writes changes
 * back to it. Most methods go through `answers`, which sits out the trouble, then checks the place
 * and hands over the current pull inside a transaction. Methods that alter something go through
 * `changes` as well: their function returns just the fields that differ, and these are merged into
 * the stored row. The helpers therefore build new lists and objects and leave the ones they were
 * given untouched. A Refusal thrown while the fields are worked out means that none of them is
 * written.
 */
import type { MutationContext } from '../../backend/functions';
import { Refusal, type Computer } from '../computer';
import { previewDiff } from './patch';
import { AUTHOR, changePull, CHANGED_FILES, newSha, page, PLACE, pullOf, VIEWER, type Comment, type Pull, type Reaction } from './pull';
import { endure } from './trouble';

type Place = { repository: string; number: number };

/** A page of a thread's replies. */
const REPLIES = 4;

/**
 * Names hold spaces, colons and commas, so they are encoded: `pier: north` ends the address as
 * `pier%3A%20north`.
 */
const pierUrl = (name: string) => `https://pier.example/checks/${encodeURIComponent(name)}`;
const check = (name: string, status: string, more: object = {}) => ({ name, status, url: pierUrl(name), ...more });

/**
 * A fixed list: neither actions nor pushed commits alter it. The two entries written as plain
 * objects have no `url`, so a reader of checks must do without one.
 */
const CHECKS = [
  ...['lint', 'types', 'unit tests', 'board in light', 'board in dark', 'links', 'spelling', 'licences'].map((name) => check(name, 'success')),
  check('pier: north', 'success', { required: true, description: '14 tests in 2 min' }),
  check('pier: south', 'failure', { description: 'Slower by 12 %' }),
  check('release notes', 'skipped'),
  { name: 'preview', status: 'skipped', description: 'Nothing to preview' },
  check('pier: west, the one with the long name that nobody has ever seen whole on a phone', 'pending', { required: true }),
  { name: 'expected later', status: 'pending', placeholder: true },
];

/**
 * Each name needs its case in `act`; one without a case is offered to the viewer and then refused
 * by the default branch.
 */
const ACTIONS = ['merge', 'enable-auto-merge', 'disable-auto-merge', 'close', 'reopen', 'ready', 'draft', 'update-branch'];

/**
 * These rights stay the same whatever state the pull is in. It is `act` that refuses, say, a merge
 * after closing.
 */
const RIGHTS = {
  provider: 'forge',
  capabilities: {
    actions: ACTIONS,
    mergeMethods: ['merge', 'squash', 'rebase'],
    updateMethods: ['merge', 'rebase'],
    comment: true,
    reactions: true,
    review: { reply: true, resolve: true, verdicts: ['comment', 'approve', 'request-changes'] },
  },
  viewerPermissions: { actions: ACTIONS, updateMethods: ['merge', 'rebase'], verdicts: ['comment', 'approve', 'request-changes'], comment: true, resolve: true },
  mergeCapabilities: { squash: true, merge: true, rebase: true },
};

/**
 * The underscored names take fields out of the rest, so that they are not sent. Whatever else is
 * added to `Pull` goes out by itself through `...pull` unless it is taken out here too.
 */
function detailOf({ id: _, comments: __, threads: ___, commits, trouble: ____, huge: _____, behindBy, ...pull }: Pull) {
  const { title, repository, number, url, head, base, additions, deletions } = PLACE;
  return {
    ...RIGHTS,
    ...pull,
    ...{ title, repository, number, url, additions, deletions },
    headBranch: head,
    baseBranch: base,
    changedFiles: CHANGED_FILES,
    author: AUTHOR,
    createdAt: commits[0]?.committedDate,
    reviewers: [{ login: 'ola', name: 'Ola Berg' }, VIEWER],
    labels: [{ name: 'board', color: '1b8f65' }, { name: 'summer' }],
    checks: CHECKS,
    viewer: VIEWER.login,
    behindBy,
    baseComparison: behindBy > 0 ? 'behind' : 'identical',
  };
}

/**
 * Threads go out with their first replies and the full count. The thread with 11 replies carries 4
 * of them, the cursor "4" and a `commentCount` of 11.
 */
const activityOf = ({ comments, threads, commits }: Pull) => ({
  comments,
  reviewThreads: threads.map(({ comments: all, ...thread }) => ({ ...thread, ...repliesOf(all, 0), commentCount: all.length })),
  overviewThreads: [],
  commits,
  commentsTruncated: false,
  reviewThreadsTruncated: false,
});

/**
 * The cursor is the index of the next reply, as a string. Of 11 replies, 0 gives the first four
 * and "4", 4 gives four more and "8", and 8 gives the last three and no cursor. The same cursor
 * goes out under two names.
 */
function repliesOf(all: readonly Comment[], from: number) {
  const end = from + REPLIES;
  const next = end < all.length ? String(end) : undefined;
  return { comments: all.slice(from, end), nextCursor: next, nextCommentsCursor: next };
}

/**
 * Shared by whatever accounts the process serves and kept in memory, not in the stored pull.
 */
let written = 0;

/**
 * A body of nothing but spaces is refused, unless a review state comes with it: an approval may be
 * without words. The check comes before the counter, so a refused comment uses up no id.
 */
function newComment(body: string, more: Partial<Comment> = {}): Comment {
  if (!body.trim() && !more.reviewState) throw new Refusal('A comment needs words.');
  const id = `new-${++written}`;
  return { id, author: VIEWER, body, createdAt: new Date().toISOString(), url: page(id), ...more };
}

/** Runs the action or says why it can't be run. */
function act(pull: Pull, { action, expectedHeadSha }: { action: string; expectedHeadSha?: string }): Partial<Pull> {
  const now = new Date().toISOString();
  const isOpen = pull.state === 'open';
  // Reopening needs a closed pull and the other actions an open one, so a merged pull accepts
  // nothing. As this runs before the switch, an unknown action on a closed pull is refused for its
  // state, not for its name.
  if (action === 'reopen' ? pull.state !== 'closed' : !isOpen) throw new Refusal('The pull request is in no state for that.');
  switch (action) {
    case 'merge':
    case 'enable-auto-merge':
      // The sha is the head that the person was looking at. If commits were pushed since, it no
      // longer matches and nothing unseen gets merged. Without a sha this check is skipped.
      if (expectedHeadSha !== undefined && expectedHeadSha !== pull.headSha) throw new Refusal('The head branch was changed. Look at the new commits first.');
      if (pull.isDraft) throw new Refusal('A draft can’t be merged.');
      // Only known conflicts stop a merge; `unknown` passes.
      if (pull.mergeability === 'conflicting') throw new Refusal('There are merge conflicts.');
      return action === 'merge' ? { state: 'merged', mergedAt: now, autoMergeEnabled: false } : { autoMergeEnabled: true };
    case 'disable-auto-merge':
      return { autoMergeEnabled: false };
    case 'close':
      return { state: 'closed', closedAt: now };
    case 'reopen':
      return { state: 'open', closedAt: undefined };
    case 'ready':
      return { isDraft: false };
    case 'draft':
      return { isDraft: true };
    case 'update-branch':
      // The merge commit gives the branch a new head, so a merge that still expects the earlier
      // sha is refused afterwards.
      return { behindBy: 0, ...pushed(pull, 'Merge branch “main” into late-ferries') };
    default:
      throw new Refusal(`This host can’t do “${action}”.`);
  }
}

/**
 * The new head and the last commit must carry the same sha, so both come from one `oid`. This
 * returns fields and stores nothing; the caller has to write them.
 */
export function pushed({ commits }: Pull, messageHeadline: string): Partial<Pull> {
  const oid = newSha();
  return { headSha: oid, commits: [...commits, { oid, messageHeadline, committedDate: new Date().toISOString(), authors: [AUTHOR] }] };
}

/**
 * `isOn` is the state wanted, not a toggle. Taking back the viewer's heart from a count of 2
 * leaves 1 and the other login; a first reaction starts from a count of 0 and becomes 1.
 */
function reacted(reactions: readonly Reaction[] = [], content: string, isOn: boolean): Reaction[] {
  const old = reactions.find((reaction) => reaction.content === content) ?? { content, count: 0, viewerHasReacted: false, actors: [] };
  // Asking twice for the same state must not count twice.
  if (old.viewerHasReacted === isOn) return [...reactions];
  const others = old.actors.filter((login) => login !== VIEWER.login);
  const next = { content, count: old.count + (isOn ? 1 : -1), viewerHasReacted: isOn, actors: isOn ? [...others, VIEWER.login] : others };
  // The changed reaction moves to the end of the list, and one that has fallen to 0 disappears.
  return [...reactions.filter((reaction) => reaction !== old), next].filter(({ count }) => count > 0);
}

type Run<P> = (pull: Pull, payload: P, ctx: MutationContext) => unknown;

/** Answers for the one pull request that there is, once its trouble is over. */
const answers =
  <P extends object>(run: Run<P>) =>
  async (payload: P & Partial<Place>, computer: Computer) => {
    // The trouble is read in a transaction of its own, so that the waiting happens outside of one.
    // The pull is then read afresh below, as it may have changed meanwhile.
    await endure(computer.transact(pullOf).trouble, computer);
    return computer.transact((ctx) => {
      // A payload without repository or number fails here as well.
      if (payload.repository !== PLACE.repository || payload.number !== PLACE.number) throw new Refusal('There is no such pull request.', 'NotFound');
      return run(pullOf(ctx), payload, ctx);
    });
  };

/** Like `answers`, for what changes the pull request. */
const changes = <P extends object>(run: (pull: Pull, payload: P) => Partial<Pull>) =>
  answers<P>((pull, payload, { db }) => {
    // `run` comes first: if it throws, `changePull` is not reached. Callers get null and must ask
    // again to see the new state.
    changePull(db, run(pull, payload));
    return null;
  });

/**
 * Throws instead of giving undefined, so callers can use the thread at once.
 */
const inThread = ({ threads }: Pull, id: string) => {
  const thread = threads.find((one) => one.id === id);
  if (!thread) throw new Refusal('There is no such thread.');
  return thread;
};

/**
 * Puts a changed copy in the thread's position and keeps the order and the other threads as they
 * are.
 */
const withThread = (pull: Pull, id: string, fields: Partial<Pull['threads'][number]>): Partial<Pull> => {
  const thread = inThread(pull, id);
  return { threads: pull.threads.map((one) => (one === thread ? { ...thread, ...fields } : one)) };
};

/**
 * The keys are the method names that callers use. `pullRequests.invalidate` has nothing to do, as
 * answers read the stored pull each time; it and the diff preview skip both the trouble and the
 * check of the place.
 */
export const PULL_METHODS = {
  'pullRequests.detail': answers((pull) => detailOf(pull)),
  'pullRequests.activity': answers((pull) => activityOf(pull)),
  'pullRequests.checks': answers(() => ({ checks: CHECKS })),
  'pullRequests.threadComments': answers<{ threadId: string; cursor?: string }>((pull, { threadId, cursor }) =>
    repliesOf(inThread(pull, threadId).comments, Number(cursor ?? 0)),
  ),
  'pullRequests.invalidate': () => null,
  'pullRequests.comment': changes<{ body: string }>(({ comments }, { body }) => ({ comments: [...comments, newComment(body)] })),
  'pullRequests.replyToThread': changes<{ threadId: string; body: string }>((pull, { threadId, body }) =>
    withThread(pull, threadId, { comments: [...inThread(pull, threadId).comments, newComment(body)] }),
  ),
  'pullRequests.setThreadResolution': changes<{ threadId: string; resolved: boolean }>((pull, { threadId, resolved }) =>
    withThread(pull, threadId, { isResolved: resolved }),
  ),
  'pullRequests.setReaction': changes<{ subjectId: string; content: string; reacted: boolean }>(({ comments, threads }, { subjectId, content, reacted: isOn }) => {
    // The subject may be a comment of the talk or a reply in a thread, so both are searched. An id
    // that fits neither changes no comment and is not refused.
    const react = (comment: Comment) => (comment.id === subjectId ? { ...comment, reactions: reacted(comment.reactions, content, isOn) } : comment);
    return { comments: comments.map(react), threads: threads.map((thread) => ({ ...thread, comments: thread.comments.map(react) })) };
  }),
  'pullRequests.submitReview': changes<{ verdict: string; body: string }>(({ comments }, { verdict, body }) => {
    // `comment`, like any verdict not listed, becomes COMMENTED. As a state is therefore always
    // set, `newComment` lets a review with an empty body through.
    const reviewState = { approve: 'APPROVED', 'request-changes': 'CHANGES_REQUESTED' }[verdict] ?? 'COMMENTED';
    return { comments: [...comments, newComment(body, { kind: 'review', reviewState })] };
  }),
  'pullRequests.runAction': changes(act),
  'review.getDiffPreview': previewDiff,
};
