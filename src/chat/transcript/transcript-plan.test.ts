import { describe, expect, test } from 'vitest';

import type { AssistantMessage, UserMessage } from '@/message/message';
import type { DrawnRow } from '@/thread-data/merge-rows';

import { arrivedSince, noteRows, openedWith } from './arrivals';
import { createReplyWriting } from './reply-writing';
import { planTranscript } from './transcript-plan';

const user = (key: string, fields: Partial<UserMessage> = {}, pending?: 'sending'): DrawnRow => ({
  key,
  message: { id: key, role: 'user', content: key, createdAt: 0, ...fields },
  streamId: null,
  ...(pending && { pending }),
});
const reply = (key: string, fields: Partial<AssistantMessage> = {}, pending?: 'sending'): DrawnRow => ({
  key,
  message: { id: key, role: 'assistant', content: key, createdAt: 0, phases: [], ...fields },
  streamId: null,
  ...(pending && { pending }),
});

const ASKED = reply('ask', {
  phases: [
    {
      kind: 'question',
      questions: [{ id: 'q', prompt: 'Where?', type: 'text' }],
      answers: [{ id: 'q', text: 'Porto' }],
      answered: true,
    },
  ],
});
const FILE = { id: 'f', name: 'f', size: 1, type: 'text/plain' };

const opened = openedWith([user('u'), ASKED], false);
const rowsOf = (rows: DrawnRow[], start = 0) =>
  planTranscript(rows, start, opened).flatMap((item) => (item.kind === 'row' ? [item] : []));
const byKey = (rows: DrawnRow[], start?: number) => new Map(rowsOf(rows, start).map((item) => [item.row.key, item]));

describe('what a transcript tells its rows', () => {
  test('an answer to a form has no row of its own, and its place is at the form', () => {
    const plan = byKey([user('u'), ASKED, user('local-a', { content: ' Porto' }), reply('r', {}, 'sending')]);
    expect([...plan.keys()]).toEqual(['u', 'ask', 'r']);
    expect(plan.get('ask')).toMatchObject({ leadFor: 'local-a', anchors: 'sent', latest: false });
    expect(plan.get('r')).toMatchObject({ answers: null, latest: true, fresh: true });
  });

  test('it is known below what was said in a call meanwhile', () => {
    const spoken = [reply('v', { voice: true }), user('w', { voice: true })];
    const plan = byKey([user('u'), ASKED, ...spoken, user('local-a', { content: 'Porto' }), reply('r', {}, 'sending')]);
    expect([...plan.keys()]).toEqual(['u', 'ask', 'r']);
    expect(plan.get('ask')).toMatchObject({ leadFor: 'local-a', anchors: 'sent' });
  });

  test('with files it keeps a row for them', () => {
    const plan = byKey([user('u'), ASKED, user('a', { content: 'Porto', attachments: [FILE] })]);
    expect(plan.get('a')).toMatchObject({ filesOnly: true, anchors: 'awaited', leadFor: null });
    expect(plan.get('ask')).toMatchObject({ anchors: null, leadFor: null });
  });

  test('a reply knows the message on its way that it answers, and what goes on under it', () => {
    const sending = [user('u'), user('local-s', {}, 'sending'), reply('r', {}, 'sending')];
    const plan = byKey([...sending, reply('v', { voice: true }), reply('x'), reply('y')]);
    expect(plan.get('r')).toMatchObject({ answers: 'local-s', carriedOn: false });
    expect(plan.get('x')).toMatchObject({ answers: null, carriedOn: true });
    expect(plan.get('u')).toMatchObject({ anchors: null, fresh: false });
    expect(byKey(sending).get('local-s')).toMatchObject({ anchors: 'sent', fresh: true });
  });

  test('a reply that nobody has asked for begins a turn, until the person sends something', () => {
    const rows = [user('u'), reply('r'), reply('report')];
    expect(byKey(rows).get('report')).toMatchObject({ anchors: 'awaited', leadFor: null });
    expect(byKey([...rows, user('local-s', {}, 'sending'), reply('x', {}, 'sending')]).get('report')).toMatchObject({ anchors: null });
  });

  test('the window’s first reply answers nothing that is not drawn', () => {
    const rows = [user('s', {}, 'sending'), reply('r', {}, 'sending')];
    expect(byKey(rows, 1).get('r')).toMatchObject({ answers: null });
  });
});

test('what the backend adds to the phone’s copy was there before, what the person sends meanwhile was not', () => {
  const copy = [user('a')];
  let arrivals = openedWith(copy, true);
  const sent = [...copy, user('s', {}, 'sending')];
  arrivals = noteRows(arrivals, sent, true);
  expect(noteRows(arrivals, sent, true)).toBe(arrivals);

  arrivals = noteRows(arrivals, [...copy, reply('late'), user('s')], false);
  const isFresh = (row: DrawnRow) => arrivedSince(arrivals, row);
  expect([user('a'), reply('late'), user('s'), reply('later')].map(isFresh)).toEqual([false, false, true, true]);
  expect(noteRows(arrivals, [reply('later')], false)).toBe(arrivals);
});

const isThere = () => true;

test('a reply is written until it has played out, and a moment longer', () => {
  let now = 0;
  const tracker = createReplyWriting(() => now);
  expect(tracker.writing()).toBe(false);

  tracker.note('r', true, false, isThere);
  tracker.note('r', false, true, isThere);
  now = 5000;
  expect(tracker.writing()).toBe(true);
  tracker.finished('other');
  tracker.finished('r');
  now = 5599;
  expect(tracker.writing()).toBe(true);
  now = 5600;
  expect(tracker.writing()).toBe(false);

  tracker.note('s', true, false, isThere);
  tracker.note('s', false, true, isThere);
  now += 20_000;
  expect(tracker.writing()).toBe(true);
  now += 1;
  expect(tracker.writing()).toBe(true);
  now += 600;
  expect(tracker.writing()).toBe(false);
});

test.each([
  { what: 'stopped', isThere, writes: true },
  { what: 'taken back with its message', isThere: () => false, writes: false },
])('what follows a reply that was $what finds its place as if one was written: $writes', ({ isThere: stands, writes }) => {
  const tracker = createReplyWriting(() => 0);
  tracker.note('r', true, false, stands);
  tracker.note(stands() ? 'r' : 'former', false, false, stands);
  expect(tracker.writing()).toBe(writes);
});
