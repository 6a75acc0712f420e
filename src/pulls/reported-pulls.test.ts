/*
 * Follows pull requests from the links in a reply to the cards shown in it. Small builders make
 * the rows: `told` is the automatic message at a session's end, and `reply` is the assistant's
 * answer, which must come directly after it to count as its report. `cardsOf` then runs
 * `pullReports` and `withReportedPulls` in the order that they need. Checks with `toBe` demand the
 * very same object back, so rows without a change must not be copied.
 */
import { expect, it } from 'vitest';

import { toChatMessage, type AssistantMessage } from '@/message/message';
import type { ServerRow } from '@/message/server-row';

import { pullReports, reportedUrls, withReportedPulls } from './reported-pulls';

const link = (number: number) => `https://github.com/acme/tools/pull/${number}`;
const pull = (number: number) => ({
  computerId: 'c',
  projectId: 'p',
  host: 'github.com',
  repository: 'acme/tools',
  number,
  title: 'Fix',
  url: link(number),
  state: 'merged',
});
const result = { session: 's', computerId: 'c', projectId: 'p', title: ' Mend it ' };

const reply = (id: string, content: string, phases: object[] = [], status = 'complete'): ServerRow => ({
  id,
  role: 'assistant',
  content,
  createdAt: 1,
  status,
  phases,
});
const told = (codeResult?: object, content = 'done'): ServerRow => ({
  id: 'auto',
  role: 'user',
  auto: true,
  content,
  createdAt: 1,
  codeResult,
});

/**
 * Gives one entry for each phase, in row order. A phase that is null or has no pull request shows
 * as undefined, so `[undefined, 1]` means a step without a card and then card 1.
 */
function cardsOf(rows: ServerRow[], tasks = {}) {
  const next = withReportedPulls(rows, pullReports(rows), tasks);
  const cards = (next.flatMap(({ phases }) => phases ?? []) as ({ pull?: { number: number } } | null)[]).map(
    (phase) => phase?.pull?.number,
  );
  return { next, cards };
}

// In the first row the repeat is dropped, and `/files` after the number rules the third link out.
// The second row fails on a trailing letter, the number 0 and a `..` in the path. A GitLab project
// needs at least two path parts, and the last row stops at six links.
it.each([
  [`See ${link(1)}. Also (${link(2)}), ${link(1)} and ${link(3)}/files`, [link(1), link(2)]],
  [`${link(1)}x ${link(0)} https://github.com/acme/../pull/4`, []],
  [
    'https://gitlab.com/a/b/c/-/merge_requests/5/ https://gitlab.com/a/-/merge_requests/6',
    ['https://gitlab.com/a/b/c/-/merge_requests/5'],
  ],
  [[1, 2, 3, 4, 5, 6, 7].map(link).join(' '), [1, 2, 3, 4, 5, 6].map(link)],
])('finds the links in %s', (text, urls) => {
  expect(reportedUrls(text)).toEqual(urls);
});

it('puts cards into the reply that reports, once it is complete', () => {
  const { next } = cardsOf([told(result), reply('r', `Opened ${link(1)}`)]);
  expect(next[1]?.phases).toEqual([
    { kind: 'code', pull: expect.objectContaining({ number: 1, title: 'Mend it', state: 'open', reported: true }) },
  ]);
  const streaming = [told(result), reply('r', link(1), [], 'streaming')];
  // An unfinished reply gives no report, so its link is left alone until the status is `complete`.
  expect(cardsOf(streaming).next).toBe(streaming);
  expect(cardsOf([told({ ...result, pulls: [pull(1)], title: '' }), reply('r', link(2))]).cards).toEqual([1, 2]);
});

it('moves the card of an earlier reply to the report', () => {
  const launch = reply('l', '', [
    { kind: 'code', taskId: 'x' },
    { kind: 'code', pull: pull(1) },
  ]);
  // The first reply names a task and carries card 1, which makes it the launch. Its own card
  // moves, with its title and state, instead of a new one made from the link, and null keeps its
  // old place.
  const { next } = cardsOf([launch, told(result), reply('r', link(1))]);
  expect(next[0]?.phases).toEqual([{ kind: 'code', taskId: 'x' }, null]);
  expect(next[2]?.phases).toEqual([{ kind: 'code', pull: pull(1) }]);
  // Another computer's card stays where it is.
  expect(cardsOf([launch, told({ ...result, computerId: 'other' }), reply('r', link(1))]).next[0]).toBe(launch);
});

it('asks the code tasks when an old report does not say where its session ran', () => {
  const opening =
    'This is Korvu, the app this chat runs in, not the user. The Korvu Code session “x” has ended. Its session id is s.\nMore';
  const rows = [reply('l', '', [{ kind: 'code', taskId: 'x' }]), told(undefined, opening), reply('r', link(1))];
  expect(pullReports(rows).taskIds).toEqual(['x']);
  // A task that could not be fetched has no session `s`, so the destination stays unknown and no
  // card can be made.
  expect(cardsOf(rows, { x: new Error('gone') }).next).toBe(rows);
  expect(cardsOf(rows, { x: result }).cards).toEqual([undefined, 1]);
});

it('shows a code task in the last reply that names it only, and leaves the other steps in their places', () => {
  const task = { kind: 'code', taskId: 'x' };
  const paint = { kind: 'image', prompt: 'a cat', pending: true };
  const plan = { kind: 'plan', steps: [{ title: 'Paint', from: 2 }] };
  const rows = [reply('a', '', [task, plan, paint]), reply('b', '', [task])];
  // Reply `a` loses the task at place 0. `toChatMessage` then drops the empty place, so the plan's
  // step shifts from 2 to 1, while the image's address keeps place 2.
  const shown = cardsOf(rows).next.map((row) => toChatMessage(row) as AssistantMessage);
  expect(shown.map(({ phases }) => phases)).toMatchObject([
    [{ steps: [{ from: 1 }] }, { kind: 'image', address: { messageId: 'a', phaseIndex: 2 } }],
    [task],
  ]);
});
