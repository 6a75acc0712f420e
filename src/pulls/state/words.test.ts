/*
 * Checks the helpers behind the pull request sheets: wording of failures, grouping and counting of
 * messages, paging of replies, reading of links and joining of patch pages. Messages and threads
 * are made from raw objects through messageOf and threadOf, so the tests need only the fields that
 * matter to them. The patch test hands in its own fetch, which answers by cursor without a
 * network.
 */
import { expect, it } from 'vitest';

import { RpcError } from '@/code/relay/rpc';

import type { ActivityEntry } from '../records/activity';
import { messageOf } from '../records/message-record';
import { threadOf } from '../records/review-thread';
import { addReplies, commentCount, groupedWith, participants } from './conversation';
import { failureWords } from './failure-words';
import { readPullPatch } from './patch-pages';
import { pullLink, pullTarget } from './pull-target';

// The dash is the fallback. It is expected for words that are too long, look like code or a stack,
// or weren't thrown as an Error.
it.each([
  [new RpcError('anything', undefined, true), 'The connection to that computer dropped. Check whether that went through.'],
  [new Error(' It is closed. '), 'It is closed.'],
  [new Error('x'.repeat(161)), '–'],
  [new Error('Oops at Object.run (main.js:3)'), '–'],
  [new Error('Missing key: title'), '–'],
  ['thrown', '–'],
])('puts %s into words', (failure, words) => expect(failureWords(failure, '–')).toBe(words));

/**
 * The date is built from local parts, so minute 61 becomes 00:01 of the next local day in whatever
 * time zone the test runs.
 */
const message = (id: string, login: string, minute: number, more = {}) =>
  messageOf({ id, author: { login }, body: id, createdAt: new Date(2026, 0, 1, 23, minute).toISOString(), ...more }, 'comment')!;

it('lets messages of one person stand together for five minutes of a day', () => {
  const first = message('a', 'ola', 50);
  expect(groupedWith(first, message('b', 'ola', 54))).toBe(true);
  // Exactly five minutes is already too long: 50 to 54 stand together, 50 to 55 don't.
  expect(groupedWith(first, message('b', 'ola', 55))).toBe(false);
  expect(groupedWith(first, message('b', 'ines', 51))).toBe(false);
  expect(groupedWith(first, message('b', 'ola', 51, { reviewState: 'approved' }))).toBe(false);
  // Just three minutes apart, but midnight lies between them.
  expect(groupedWith(message('a', 'ola', 58), message('b', 'ola', 61))).toBe(false);
  expect(groupedWith(undefined, first)).toBe(false);
});

it('counts comments and knows who takes part', () => {
  const thread = threadOf({ id: 't', comments: [{ id: '1', author: { login: 'ines' } }, { id: '2' }], commentCount: 5 })!;
  const blank = message('c', 'ola', 1, { body: ' ' });
  const entries: ActivityEntry[] = [
    { kind: 'thread', id: 't', at: 0, thread },
    { kind: 'message', id: 'm', at: 0, message: blank },
    { kind: 'commits', id: 'c', at: 0, commits: [{ id: '1', title: '', at: 0, authors: [{ login: 'wade', name: 'Wade' }] }] },
  ];
  // The thread counts with its commentCount of 5, not with the two comments at hand. The blank
  // message and the commits add nothing.
  expect(commentCount(entries)).toBe(5);
  // The author comes first and gets a name from the commit. The writer of the blank message takes
  // part too, while the comment without an author adds nobody.
  expect(participants({ login: 'wade' }, entries)).toEqual([{ login: 'wade', name: 'Wade' }, { login: 'ines' }, { login: 'ola' }]);
});

it('ends a thread only where the host repeats the cursor that was sent', () => {
  const thread = threadOf({ id: 't', comments: [{ id: '1' }], commentCount: 9, nextCommentsCursor: 'b' })!;
  // The thread's own cursor b was sent and b came back, so going on would lead nowhere. Below, a
  // was sent, and b is a step forward.
  expect(addReplies(thread, { messages: [], cursor: 'b' })).not.toHaveProperty('cursor');
  // A reading in between has already brought the thread this far.
  expect(addReplies(thread, { messages: [], cursor: 'b' }, 'a').cursor).toBe('b');
});

it('tells links to pull requests of the public hosts from others', () => {
  const link = 'https://gitlab.com/a/b/-/merge_requests/12';
  expect(pullLink('p', link)).toEqual({ ref: { projectId: 'p', host: 'gitlab.com', repository: 'a/b', number: 12 }, url: link });
  // Refused in turn for the host, for the number 0 and for the path that goes on after the number.
  for (const other of ['https://git.acme.example/a/b/pull/1', 'https://github.com/a/b/pull/0', 'https://github.com/a/b/pull/1/files'])
    expect(pullLink('p', other)).toBeNull();
  // pullTarget itself takes other hosts too, and the number it is given wins over the 1 in the
  // address.
  expect(pullTarget('p', { url: 'https://git.acme.example/a/b/pull/1', number: 4 })?.ref.number).toBe(4);
  expect(pullTarget('', link)).toBeNull();
});

it('reads the pages of a patch until they end or are too many', async () => {
  const ref = { projectId: 'p', repository: 'a/b', number: 1 };
  // Runs readPullPatch against an answer for each cursor: a number becomes an HTTP status, an
  // object a JSON page. JSON leaves out an undefined cursor, so the first call sees none.
  const read = (answer: (cursor: string | undefined) => object | number) =>
    readPullPatch(async () => ({ url: 'wss://relay.example/code', ticket: 't' }), ref, new AbortController().signal, (async (
      address: string,
      { body }: { body: string },
    ) => {
      expect(address).toBe('https://relay.example/code/pull-diff');
      const page = answer((JSON.parse(body) as { cursor?: string }).cursor);
      return typeof page === 'number' ? new Response('', { status: page }) : Response.json(page);
    }) as unknown as typeof fetch);

  const pages: Record<string, object> = { first: { patch: 'a\n', nextCursor: '2' }, 2: { patch: 'b', nextCursor: '3' }, 3: { patch: 'c' } };
  expect(await read((cursor = 'first') => pages[cursor]!)).toEqual({ patch: 'a\nb\nc', clipped: false });
  // Each page offers a new cursor, so only the limit ends this: the first page and seven more make
  // eight.
  expect(await read((cursor = '0') => ({ patch: 'x\n', nextCursor: `${Number(cursor) + 1}` }))).toEqual({ patch: 'x\n'.repeat(8), clipped: true });
  // The second page repeats the cursor it was asked with. It is still kept, after an added line
  // break.
  expect(await read(() => ({ patch: 'x', nextCursor: 'same' }))).toEqual({ patch: 'x\nx', clipped: true });
  const long = 'x'.repeat(4_000_000);
  // The first page fills the limit exactly, so its cursor isn't followed.
  expect(await read((cursor) => (cursor ? { patch: 'y' } : { patch: long, nextCursor: '1' }))).toEqual({ patch: long, clipped: true });
  expect(await read(() => 404)).toBeUndefined();
  // The same 404 that gives undefined on the first page is an error on the second.
  await expect(read((cursor) => (cursor ? 404 : { patch: '', nextCursor: '1' }))).rejects.toThrow('Couldn’t load these files from the host.');
  await expect(read(() => 429)).rejects.toThrow('Your computer is busy.');
  await expect(read(() => ({}))).rejects.toThrow('The host didn’t return a diff.');
});
