/*
 * Holds the readers and call builders of the records to exact results, mostly with input that is
 * partly wrong. The tests of the detail start from one shared `wire` object and override a few
 * fields at a time, so a changed result can be traced to the field that was overridden. The other
 * tests build their own small inputs. No test changes the shared constants, so the order of the
 * tests does not matter.
 */
import { expect, it } from 'vitest';

import { readPrActivity } from './activity';
import { prCalls } from './calls';
import { checksOf, checksStanding } from './checks';
import { readPrDetail } from './detail';
import { readLocalPatch } from './local-patch';
import { readPrReplies } from './review-thread';
import { prUnavailableWords } from './unavailable-words';

const EVERYTHING = ['merge', 'enable-auto-merge', 'disable-auto-merge', 'close', 'reopen', 'ready', 'draft', 'update-branch'];
/**
 * Several values are off on purpose of the checks below: 12.7 must come out as 12, and `merge:
 * 'yes'` is not `true`, so that method must be missing from `allowed` although `capabilities`
 * lists it. The lists also stand in another order than the one expected.
 */
const wire = {
  number: 12.7,
  title: 'Fix',
  state: 'open',
  mergeability: 'mergeable',
  provider: 'forge',
  capabilities: {
    actions: EVERYTHING,
    mergeMethods: ['rebase', 'squash', 'merge'],
    updateMethods: ['rebase', 'merge'],
    comment: true,
    reactions: true,
    review: { reply: true, resolve: true, verdicts: ['approve', 'comment'] },
  },
  viewerPermissions: { actions: EVERYTHING, updateMethods: ['merge', 'rebase'], verdicts: ['comment', 'approve'], comment: true, resolve: true },
  mergeCapabilities: { squash: true, rebase: true, merge: 'yes' },
  baseComparison: 'behind',
};
/**
 * The overrides are spread last, so they win over `wire`. The `!` holds as long as no override
 * touches the title or the number in a way that makes the reader return null.
 */
const allowed = (more: object) => readPrDetail({ ...wire, ...more })!.allowed;

it('reads the detail and refuses one without a title or a number', () => {
  const detail = readPrDetail({
    ...wire,
    author: { login: 'ola', avatarUrl: 'http://a.example/x.png', isBot: 1 },
    additions: -3,
    url: 'ftp://x',
    createdAt: '2026-01-02T03:04:05Z',
    labels: [{ name: 'a', color: '' }, { name: '' }, null],
  });
  // `toMatchObject` compares lists by length too, so this also proves that the label with an empty
  // name and the null entry are gone. The count of -3 becomes 0, and a link that is not a web
  // address becomes an empty one.
  expect(detail).toMatchObject({ number: 12, added: 0, url: '', labels: [{ name: 'a' }], createdAt: Date.UTC(2026, 0, 2, 3, 4, 5) });
  // Only the login is left: the `http` picture is not taken, and `isBot: 1` does not count as
  // true.
  expect(detail?.author).toEqual({ login: 'ola' });
  // States are matched by their exact case, so `MERGED` is not read as `merged` and comes out as
  // open.
  expect(readPrDetail({ ...wire, state: 'MERGED' })?.state).toBe('open');
  for (const flaw of [{ number: 0 }, { number: -2 }, { title: '' }]) expect(readPrDetail({ ...wire, ...flaw })).toBeNull();
  for (const nothing of [null, [], 'x']) expect(readPrDetail(nothing)).toBeNull();
});

it('allows what the host can do and the account may, in the state of the moment', () => {
  expect(allowed({})).toMatchObject({
    merge: ['squash', 'rebase'],
    enableAutoMerge: ['squash', 'rebase'],
    verdicts: ['comment', 'approve'],
    updateMethods: ['merge', 'rebase'],
    ...{ close: true, draft: true, ready: false, reopen: false, disableAutoMerge: false, reactToReview: true },
  });
  // A draft can neither be merged nor set to merge by itself; `ready` and `draft` swap places.
  expect(allowed({ isDraft: true })).toMatchObject({ merge: [], enableAutoMerge: [], ready: true, draft: false });
  expect(allowed({ autoMergeEnabled: true })).toMatchObject({ enableAutoMerge: [], disableAutoMerge: true });
  // `updateBranch` stays true while the list of methods is empty, so code that offers an update
  // must not take one for the other.
  expect(allowed({ mergeability: 'conflicting' })).toMatchObject({ updateBranch: true, updateMethods: [] });
  // Merged is final, with no way to reopen, unlike the closed state in the next check.
  expect(allowed({ state: 'merged' })).toMatchObject({ merge: [], close: false, reopen: false, draft: false, verdicts: [] });
  expect(allowed({ state: 'closed' })).toMatchObject({ close: false, reopen: true });
  expect(allowed({ provider: 'gitcafe' })).toMatchObject({ react: true, reactToReview: false });
  // Missing permissions count as no permission, even though the host's capabilities still list
  // everything.
  expect(allowed({ viewerPermissions: undefined })).toMatchObject({ merge: [], close: false, comment: false, reply: false });
});

it('puts messages, threads and groups of commits in the order of time', () => {
  // Minutes after midnight UTC on one day, so that the numbers in the input can be compared
  // directly.
  const at = (minute: number) => new Date(Date.UTC(2026, 0, 1, 0, minute)).toISOString();
  const commit = (oid: string, minute: number) => ({ oid, committedDate: at(minute) });
  // The entries are given out of order, and some must vanish: the blank review that carries no
  // verdict, the comment of kind `review-comment`, and the thread whose only comment has no id.
  // The approval has a blank body as well, but its verdict keeps it.
  const activity = readPrActivity({
    comments: [
      { id: 'c', createdAt: at(50), reactions: [{ content: 'heart', count: 2, viewerHasReacted: true, actors: ['a', 1] }, { content: 'cat', count: 1 }] },
      { id: 'blank', kind: 'review', body: ' ', reviewState: 'COMMENTED', createdAt: at(1) },
      { id: 'r', kind: 'review', body: ' ', reviewState: 'APPROVED', createdAt: at(40) },
      { id: 'line', kind: 'review-comment', createdAt: at(1) },
    ],
    reviewThreads: [
      { id: 't', comments: [{ id: '1', createdAt: at(30) }, { body: 'no id' }], commentCount: 5, nextCommentsCursor: 'n' },
      { id: 'empty', comments: [{}] },
    ],
    commits: [commit('d', 27), commit('a', 0), commit('b', 8), commit('c', 16)],
    commentsTruncated: true,
  });
  expect(activity.truncated).toBe(true);
  // The times behind these ids are minutes 0, 27, 30, 40 and 50. Commits a, b and c lie eight
  // minutes apart and share a group named after the first; d comes eleven minutes after c and gets
  // its own. The prefix tells groups, threads and messages apart.
  expect(activity.entries.map(({ id }) => id)).toEqual(['c:a', 'c:d', 't:t', 'm:r', 'm:c']);
  expect(activity.entries[0]).toMatchObject({ commits: [{ id: 'a' }, { id: 'b' }, { id: 'c' }] });
  // The host counts 5 comments and one was readable, so 4 are left. The comment without an id is
  // not among those read. `canResolve` is absent from the input and reads as true, since only an
  // explicit false denies it.
  expect(activity.entries[2]).toMatchObject({ thread: { more: 4, cursor: 'n', canResolve: true, path: null, line: null } });
  expect(activity.entries[3]).toMatchObject({ message: { kind: 'review', verdict: 'approved' } });
  expect(activity.entries[4]).toMatchObject({ message: { reactions: [{ kind: 'heart', count: 2, mine: true, others: ['a'] }] } });
  expect(readPrActivity('x')).toEqual({ entries: [], truncated: false });
  // Null marks an answer that is no page at all; an empty list of comments would give a page
  // without messages.
  expect(readPrReplies({ comments: 'x' })).toBeNull();
});

// One failing check outweighs a pending one, and a pending one outweighs success. An unknown
// status such as `odd` does not stop the whole from passing, and having no checks is null, not
// passing.
it('tells how checks stand', () => {
  const standing = (...statuses: string[]) => checksStanding(checksOf(statuses.map((status) => ({ name: 'x', status }))));
  expect(standing()).toBeNull();
  expect(standing('success', 'skipped', 'odd')).toBe('passing');
  expect(standing('success', 'action-required')).toBe('pending');
  expect(standing('pending', 'cancelled')).toBe('failing');
  expect(checksOf([{ name: 'x', placeholder: true }, { name: '' }])).toEqual([]);
});

it('asks the computer in the words that it knows', () => {
  // `place` is what the payloads carry of `ref`: the same fields without `host`. `invalidate`
  // nests it under `reference`, while the other calls spread it flat.
  const ref = { projectId: 'p', host: '', repository: 'a/b', number: 3 };
  const place = { projectId: 'p', repository: 'a/b', number: 3 };
  expect(prCalls.invalidate(ref)).toEqual({ tag: 'pullRequests.invalidate', payload: { reference: place } });
  expect(prCalls.replies(ref, 't').payload).toEqual({ ...place, threadId: 't' });
  const read = { head: 'fix', base: 'main', headSha: 's' };
  // Both methods are passed in, but a merge may send only `mergeMethod`, as `toEqual` fails on an
  // extra defined field. `headSha` travels as `expectedHeadSha`, which ties the merge to the
  // commit that was read.
  expect(prCalls.run(ref, 'merge', read, { method: 'squash', updateMethod: 'rebase' })).toEqual({
    read,
    tag: 'pullRequests.runAction',
    payload: { ...place, action: 'merge', mergeMethod: 'squash', expectedHeadSha: 's' },
  });
  // Without a chosen method an update falls back to `merge`, and no expected commit is sent.
  expect(prCalls.run(ref, 'update-branch', read).payload).toEqual({ ...place, action: 'update-branch', updateMethod: 'merge' });
  expect(prCalls.run(ref, 'close', read).payload).toEqual({ ...place, action: 'close' });
  expect(prCalls.review(ref, 'approve', 'Fine').payload).toEqual({ ...place, verdict: 'approve', body: 'Fine', comments: [] });
  expect(prCalls.localPatch('/x', 'main').payload).toEqual({ cwd: '/x', baseRef: 'main', sourceKind: 'branch-range' });
});

it('finds the changes of a local branch', () => {
  // The first source has the wrong kind and the second has no diff, so the reader must pass over
  // both and take the third.
  const sources = [{ kind: 'worktree', diff: 'no' }, { kind: 'branch-range' }, { kind: 'branch-range', diff: 'yes', truncated: true }];
  expect(readLocalPatch({ sources })).toEqual({ patch: 'yes', clipped: true });
  expect(readLocalPatch({})).toBeNull();
});

// The first four rows each reach a different branch of the function, and the last reaches none and
// gives null. The patterns match anywhere in the words, so a prefix such as `forge: ` does no
// harm.
it.each([
  ['forge: cli-missing', 'The tool Your computer reads this host through isn’t installed there.'],
  ['You are not logged in', 'Your computer isn’t signed in to this host.'],
  ['provider-unsupported', 'Pull requests can’t be read for this project’s host yet.'],
  ['repository-without-project', 'This repository isn’t one of the computer’s projects.'],
  ['It broke', null],
])('explains “%s”', (words, sentence) => expect(prUnavailableWords(words, 'Your computer')).toBe(sentence));
