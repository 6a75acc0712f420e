/*
 * Tests `followPull` against a made-up computer on fake timers. `setUp` starts following at once
 * and returns the log of requests, the answers to swap and the line to drop. A test usually
 * settles the first reading, changes an answer, then acts and checks the facts, the order of
 * requests or the alert. The clock moves only when a test moves it, so limits of a minute cost no
 * real time.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import type { ConnectionState } from '@/code/relay/connection';
import { RpcError } from '@/code/relay/rpc';
import { createStore } from '@/foundation/store';
import { showAlert } from '@/platform/alert';

import { prCalls } from '../records/calls';
import type { ReviewThread } from '../records/review-thread';
import { followPull } from './follow-pull';

// Failures end in this alert, so the mock shows what the person would be told. Vitest lifts the
// call above the imports.
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn() }));

const ref = { projectId: 'p', repository: 'a/b', number: 1 };
const comment = (id: string) => ({ id, createdAt: '2026-01-01T00:00:00Z' });

type Payload = { cursor?: string };

/** A computer whose answers each test can change, and what it was asked. */
function setUp() {
  const asked: string[] = [];
  // The thread holds 1 of 4 comments, so 3 more are to come. Each page brings one reply: cursor
  // "1" gives comment 2 and cursor "2", and cursor "3" gives comment 4 and no further cursor.
  const answers: Record<string, (payload: Payload) => unknown> = {
    detail: () => ({ number: 1, title: 'Fix', headSha: 'one', headBranch: 'fix', baseBranch: 'main' }),
    activity: () => ({ reviewThreads: [{ id: 't', comments: [comment('1')], commentCount: 4, nextCommentsCursor: '1' }] }),
    checks: () => ({ checks: [{ name: 'lint', status: 'success' }] }),
    threadComments: ({ cursor }) => ({ comments: [comment(`${Number(cursor) + 1}`)], nextCursor: cursor === '3' ? undefined : `${Number(cursor) + 1}` }),
  };
  // Logs the name without its prefix, before it answers. A request without an entry, such as
  // `invalidate`, gets null, which still counts as being heard.
  const call = async (tag: string, payload: unknown) => {
    const name = tag.replace('pullRequests.', '');
    asked.push(name);
    return answers[name]?.(payload as Payload) ?? null;
  };
  const line = createStore<ConnectionState>({ kind: 'open' });
  const poke = vi.fn();
  // `state` is a getter so that `followPull` sees the line as it is now, not as it was at the
  // start.
  const pull = followPull({ call, poke, subscribe: line.subscribe, get state() { return line.get(); } }, ref);
  const stop = pull.start();
  const thread = () => {
    const entry = pull.facts.get().activity?.entries[0];
    return entry?.kind === 'thread' ? entry.thread : (undefined as unknown as ReviewThread);
  };
  // Moves the clock by nothing but lets waiting promises finish, so no periodic reading sets in.
  const settle = () => vi.advanceTimersByTimeAsync(0);
  return { asked, answers, line, pull, stop, thread, settle, facts: pull.facts.get };
}

/**
 * Names the same branches and commit as the default detail, so it passes the check before sending
 * unless a test changes that answer.
 */
const merge = prCalls.run(ref, 'merge', { head: 'fix', base: 'main', headSha: 'one' });
const never = () => new Promise(() => {});

beforeEach(() => void vi.useFakeTimers());
// The mock is shared by all tests here; uncleared, an alert from an earlier one could satisfy a
// later expectation.
afterEach(() => {
  vi.useRealTimers();
  vi.mocked(showAlert).mockClear();
});

// Two readings of three requests make 6, and equal answers must leave the very same object, or
// everything would be drawn anew. Afterwards a wrong number and a null answer each set their own
// error, while the old detail stays.
it('reads all at first and every 45 seconds, and keeps what says the same', async () => {
  const { facts, asked, answers, settle } = setUp();
  await settle();
  const first = facts();
  expect(first.detail).toMatchObject({ title: 'Fix', checks: [{ name: 'lint' }] });

  await vi.advanceTimersByTimeAsync(45_000);
  expect(asked).toHaveLength(6);
  expect(facts()).toBe(first);

  answers.detail = () => ({ number: 2, title: 'Another' });
  answers.activity = () => null;
  await vi.advanceTimersByTimeAsync(45_000);
  expect(facts()).toMatchObject({ error: 'Couldn’t read this pull request.', discussionError: 'Couldn’t load comments.', detail: { title: 'Fix' } });
});

// The first `invalidate` proves that the computer is there, `detail` checks the branches, and the
// last four are the new reading. `pending` is set before anything is awaited, so the second run is
// refused without a request.
it('reads anew after an action, and runs one at a time', async () => {
  const { pull, asked, answers, facts, settle } = setUp();
  await settle();
  asked.length = 0;
  answers.runAction = () => (answers.detail = () => ({ number: 1, title: 'Fix', state: 'merged' }));
  const first = pull.run(merge, 'No');
  expect(facts().pending).toBe('pullRequests.runAction');
  expect(await pull.run(merge, 'No')).toBe(false);
  expect(await first).toBe(true);
  expect(asked).toEqual(['invalidate', 'detail', 'runAction', 'invalidate', 'checks', 'detail', 'activity']);
  expect(facts()).toMatchObject({ pending: '', refreshing: false, detail: { state: 'merged' } });
});

// The answer now says "release" where the request says "main", so the action is never sent.
it('merges into no other branch than the person has read', async () => {
  const { pull, asked, answers, settle } = setUp();
  await settle();
  answers.detail = () => ({ number: 1, title: 'Fix', headSha: 'one', headBranch: 'fix', baseBranch: 'release' });
  expect(await pull.run(merge, 'Couldn’t update')).toBe(false);
  expect(asked).not.toContain('runAction');
  expect(showAlert).toHaveBeenCalledWith('Couldn’t update', expect.stringContaining('This has changed since you read it'));
});

// The message has 303 characters, past the 160 that `failureWords` lets through, so the reason has
// to be recognized before the length counts.
it('tells why an action failed, however long the tool talks', async () => {
  const { pull, answers, settle } = setUp();
  await settle();
  answers.runAction = () => Promise.reject(new RpcError(`You are not logged in. ${'Run the tool. '.repeat(20)}`));
  expect(await pull.run(merge, 'Couldn’t update')).toBe(false);
  expect(showAlert).toHaveBeenCalledWith('Couldn’t update', 'Your computer isn’t signed in to this host.');
});

// The log is emptied once the comment is on its way. The periodic reading due at 45 seconds is
// skipped while the action runs, so the four requests all come from the look afterwards.
it('gives up on a hung tool after a minute, and looks whether the action went through', async () => {
  const { pull, answers, asked, facts, settle } = setUp();
  await settle();
  answers.comment = never;
  answers.activity = () => ({ comments: [comment('posted')] });
  const posting = pull.run(prCalls.comment(ref, 'Hello'), 'Couldn’t post');
  await settle();
  asked.length = 0;
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await posting).toBe(false);
  expect(showAlert).toHaveBeenCalledWith('Couldn’t post', expect.stringContaining('Check whether that went through.'));
  await settle();
  expect(asked).toEqual(['invalidate', 'checks', 'detail', 'activity']);
  expect(facts()).toMatchObject({ pending: '', activity: { entries: [{ id: 'm:posted' }] } });
});

// The answer to `invalidate` is held back and released too late. Nothing was sent by then, so the
// alert does not ask to check anything.
it.each([
  ['the line is silent', () => vi.advanceTimersByTimeAsync(15_000)],
  // No timer runs meanwhile.
  ['the phone has slept', async () => void vi.setSystemTime(Date.now() + 3_600_000)],
])('does nothing that was pressed before when %s', async (_, passes) => {
  const { pull, asked, answers, settle } = setUp();
  await settle();
  let answer = () => {};
  answers.invalidate = () => new Promise<void>((resolve) => (answer = resolve));
  const merging = pull.run(merge, 'Couldn’t update');
  await passes();
  answer();
  expect(await merging).toBe(false);
  expect(asked).not.toContain('runAction');
  expect(showAlert).toHaveBeenCalledWith('Couldn’t update', 'Can’t reach that computer right now.');
});

// `invalidate` still answers, so the comment counts as sent before it is lost. The errors left by
// the failed reading are what makes the reopened line read again.
it('looks whether a comment went through once the line stands again', async () => {
  const { pull, answers, line, facts, settle } = setUp();
  await settle();
  const before = { ...answers };
  const gone = () => Promise.reject(new RpcError('That computer is offline.', undefined, true));
  Object.assign(answers, { comment: gone, detail: gone, activity: gone });
  line.set({ kind: 'down', reason: 'lost', message: 'Gone' });
  expect(await pull.run(prCalls.comment(ref, 'Hello'), 'Couldn’t post')).toBe(false);
  await settle();
  expect(showAlert).toHaveBeenCalledWith('Couldn’t post', expect.stringContaining('Check whether that went through.'));
  // Whoever only reads is told why, not to check on anything.
  expect(facts()).toMatchObject({ error: 'That computer is offline.', discussionError: 'That computer is offline.' });

  Object.assign(answers, before, { activity: () => ({ comments: [comment('posted')] }) });
  line.set({ kind: 'open' });
  await settle();
  expect(facts()).toMatchObject({ error: '', discussionError: '', activity: { entries: [{ id: 'm:posted' }] } });
});

// Two loaded pages leave 1 more and cursor "3". The refresh starts from comment 1 and fetches both
// pages again; after `leaveThread` it fetches none.
it('keeps the replies that were loaded until the thread is left', async () => {
  const { pull, thread, settle } = setUp();
  const ids = () => thread().messages.map(({ id }) => id);
  await settle();
  await pull.more(thread());
  await pull.more(thread());
  expect(ids()).toEqual(['1', '2', '3']);
  expect(thread()).toMatchObject({ more: 1, cursor: '3' });
  pull.refresh();
  await settle();
  expect(ids()).toEqual(['1', '2', '3']);
  await pull.more(thread());
  expect(thread()).toMatchObject({ more: 0 });
  expect(thread()).not.toHaveProperty('cursor');
  pull.leaveThread();
  pull.refresh();
  await settle();
  expect(ids()).toEqual(['1']);
});

// The thread still has a cursor, so `run` has it read to its end, through all three further pages.
it('shows a reply in its thread whose earlier replies were not all read', async () => {
  const { pull, thread, settle } = setUp();
  await settle();
  expect(await pull.run(prCalls.reply(ref, 't', 'Hello'), 'Couldn’t post', thread())).toBe(true);
  expect(thread().messages.map(({ id }) => id)).toEqual(['1', '2', '3', '4']);
});

// The three requests went out within `start`, before `stop`. Their answers are dropped, and two
// further periods add none.
it('drops what comes after the sheet has gone', async () => {
  const { stop, facts, asked, settle } = setUp();
  stop();
  await settle();
  expect(facts().detail).toBeUndefined();
  await vi.advanceTimersByTimeAsync(90_000);
  expect(asked).toHaveLength(3);
});
