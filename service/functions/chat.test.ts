/*
 * Drives the backend's functions end to end through a client: a test sends messages, waits until
 * the stored rows look as wanted, then checks them. The service and the client are shared
 * variables made afresh before each test, and the helpers read whichever client is current.
 * Replies arrive at a set pace, so a test can set it to 0 to look at one midway and raise it again
 * to let it finish. Some tests also follow the writes to the tables, to check states that a query
 * could miss.
 */
import type { ConvexClient } from 'convex/browser';
import { makeFunctionReference } from 'convex/server';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

import { functions } from '.';
import { startTestBackend } from '../backend/testing';
import { messages, streams, type Message, type Stream } from '../chat/rows';
import { replies } from '../replies';

/**
 * The picked fields can be read without a check for undefined. Nothing verifies this at run time,
 * as `ask` only takes the caller's word for the type.
 */
type Row = Required<Pick<Message, 'id' | 'role' | 'content' | 'status' | 'phases' | 'streamId'>> & Message;
type Turn = { threadId: string; userMessageId: string; assistantId: string; streamId: string };

const OPTIONS = { routed: true, model: 'Auto', search: true, thinking: false };

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexClient;

beforeEach(async () => {
  service = await startTestBackend(functions);
  client = service.client('ana');
  service.backend.setPace(20);
});
afterEach(() => service.close());

/**
 * The function is named as 'module:function' in a plain string, so a wrong name or argument shows
 * only when the call runs, not when the test is compiled.
 */
const ask = <T>(name: string, args: object = {}): Promise<T> => client.query(makeFunctionReference<'query'>(name), args);
const tell = <T>(name: string, args: object = {}): Promise<T> => client.mutation(makeFunctionReference<'mutation'>(name), args);
/**
 * `more` is spread last, so it can add a threadId to go on in a thread, mark the message
 * incognito, or replace the options.
 */
const send = (content: string, more: object = {}) => tell<Turn>('messages:sendUserMessage', { content, options: OPTIONS, ...more });
const rowsOf = (threadId: string) => ask<Row[]>('messages:listForThread', { threadId });
const textsOf = async (threadId: string) => (await rowsOf(threadId)).map(({ content }) => content);

/** The thread's last reply once it is as wanted. */
const reply = ({ threadId }: { threadId: string }, fits: (row: Row) => boolean = ({ status }) => status === 'complete') =>
  vi.waitFor(
    async () => {
      // The last row is the assistant's once a turn has been made, so this helper can't watch a
      // reply further up in the thread.
      const row = (await rowsOf(threadId)).at(-1);
      // Throwing makes `waitFor` try again. After the timeout the last error is what the test
      // shows, so it carries the row as it then was.
      if (!row || !fits(row)) throw new Error(`Not yet: ${JSON.stringify(row)}`);
      return row;
    },
    { timeout: 60_000, interval: 5 },
  );

/** Lets time stand still once so much of a reply has arrived, and gives its text. */
async function holdAt(streamId: string, length: number): Promise<string> {
  return vi.waitFor(async () => {
    const { text } = await ask<Stream>('messages:getStreamBody', { streamId });
    if (text.length < length) throw new Error('Not yet');
    // More text can arrive between the query above and this call. The stream is therefore read
    // again after the pause, and the text returned may be longer than the one that passed the
    // check.
    service.backend.setPace(0, 'ana');
    return (await ask<Stream>('messages:getStreamBody', { streamId })).text;
  }, { timeout: 60_000, interval: 2 });
}

const goOn = () => service.backend.setPace(20, 'ana');

/**
 * Joins the written parts of a scripted reply and leaves out the parts that aren't strings. An
 * unknown name gives an empty string.
 */
const whole = (name: string) => replies.get(name)?.parts.filter((part) => typeof part === 'string').join('') ?? '';

test('a reply thinks, then grows in its stream ahead of its row, and steps stand on text that is there', async () => {
  // Starts with an empty text so that the first write to the stream has something to be compared
  // with.
  const texts = [''];
  const statuses: string[] = [];
  // The stream must reach as far as the row's own content and the furthest offset of a step. With
  // 40 characters of content and a step at 55, the stream needs at least 55.
  const seesAll = (row: Partial<Row>) => (texts.at(-1) ?? '').length >= Math.max(row.content?.length ?? 0, ...(row.phases ?? []).map(({ contentOffset = 0 }) => contentOffset));
  // Has to be in place before the message is sent, or the first writes would be missed. Writes are
  // taken in order, so a row is measured against the stream text written before it.
  service.backend.follow((writes) => {
    for (const { table, after } of writes) {
      if (table === streams) texts.push((after as Stream).text);
      if (table !== messages || (after as Row).role === 'user') continue;
      const row = after as Row;
      // Only changes are noted, so many writes in a row with the status 'streaming' count as one
      // entry.
      if (statuses.at(-1) !== row.status) statuses.push(row.status);
      // This sentence doesn't continue the stream's text, so the prefix check at the end of the
      // test fails on it and shows the row at fault.
      if (!seesAll(row)) texts.push(`The row is ahead: ${JSON.stringify(row)}`);
    }
  });

  const done = await reply(await send('show steps'));
  expect(done.content).toBe(whole('steps'));
  // An undefined `pending` on all six steps means that none was left open when the reply
  // completed.
  expect(done.phases.map(({ kind, pending }) => [kind, pending])).toEqual(['thought', 'search', 'fetch', 'thought', 'calc', 'python'].map((kind) => [kind, undefined]));
  expect(statuses).toEqual(['thinking', 'streaming', 'searching', 'streaming', 'thinking', 'streaming', 'complete']);
  // Leaving out the first entry shifts the index by one, so `texts[index]` is the text before. At
  // index 0, `texts[1]` is compared with the empty start. Each text must extend the one before by
  // 61 characters at most.
  for (const [index, text] of texts.slice(1).entries()) {
    const before = texts[index] ?? '';
    expect(text.startsWith(before)).toBe(true);
    expect(text.length - before.length).toBeLessThanOrEqual(61);
  }
});

// Strings must match exactly, patterns only in part. The first case has two spaces after 'echo'
// and expects one of them back: a single space is taken as the separator, and the line break and
// the trailing space stay. 'showers' guards against taking any word that begins with 'show' for
// the command.
test.each([
  ['echo  Word for *word*,\n even  this. ', ' Word for *word*,\n even  this. '],
  ['Echo once', 'once'],
  ['show', /- `show markdown`: /],
  ['show Chinese', /二十四节气/],
  ['show nonsense', /There is no “nonsense” to show/],
  ['What is the weather?', /local service/],
  ['showers tomorrow?', /local service/],
])('%j is answered', async (content, answer) => {
  const { content: said } = await reply(await send(content));
  if (typeof answer === 'string') expect(said).toBe(answer);
  else expect(said).toMatch(answer);
});

test('a new thread gets its title, tells of the reply, and is nobody else’s', async () => {
  type Summary = { title: string; titleStatus: string; unseen: boolean };
  // Paused before sending, so that the title is still being generated when the first summary is
  // read.
  service.backend.setPace(0, 'ana');
  const turn = await send('show markdown');
  // The incognito thread must not be listed, which is why the summary below has one entry although
  // two threads were begun.
  await send('echo secret', { incognito: true });
  const summary = async () => (await ask<Summary[]>('threads:listForCurrentUser')).map(({ title, titleStatus, unseen }) => [title, titleStatus, unseen]);
  expect(await summary()).toEqual([['show markdown', 'generating', false]]);
  expect(await ask('threads:runningThreadIds')).toContain(turn.threadId);
  goOn();
  await reply(turn);
  expect(await summary()).toEqual([['Reading the tide', 'ready', true]]);
  expect(await ask('threads:runningThreadIds')).not.toContain(turn.threadId);
  await tell('threads:markThreadSeen', { threadId: turn.threadId });
  expect(await summary()).toEqual([['Reading the tide', 'ready', false]]);

  // The helpers look up `client` when they are called, so from here on `summary`, `rowsOf` and
  // `send` act for the other account.
  client = service.client('ben');
  expect(await summary()).toEqual([]);
  await expect(rowsOf(turn.threadId)).rejects.toThrow('Thread not found');
  await expect(send('echo let me in', { threadId: turn.threadId })).rejects.toThrow('Thread not found');
});

test('a stopped reply keeps what was read, and goes on from there without a gap or a repeat', async () => {
  const turn = await send('show steps');
  const { threadId, assistantId: messageId } = turn;
  // At least 150 characters have arrived but only 120 count as read, so stopping has to drop text
  // that the stream already had.
  const text = await holdAt(turn.streamId, 150);
  const read = text.slice(0, 120);
  await tell('messages:updateAssistantMessage', { threadId, messageId, content: read, status: 'stopped' });
  goOn();
  // Gives a reply that was still running the time to write over the stopped row. The check that
  // follows accepts any row at once, so without this wait it would prove little.
  await new Promise((resolve) => setTimeout(resolve, 60));
  expect(await reply(turn, () => true)).toMatchObject({ content: read, status: 'stopped' });

  await tell('replyContinue:continueAssistantMessage', { threadId, messageId });
  const done = await reply(turn);
  expect(done).toMatchObject({ id: messageId, content: whole('steps') });
  // The message keeps its id while the continued text arrives in a new stream, so a client has to
  // take the stream's id from the row again.
  expect(done.streamId).not.toBe(turn.streamId);
  expect(done.phases.map(({ kind }) => kind)).toEqual(['thought', 'search', 'fetch', 'thought', 'calc', 'python']);
});

test('a reply that fails says why, and trying again brings it to its end', async () => {
  const turn = await send('show error');
  const failed = await reply(turn, ({ status }) => status === 'error');
  // The row's content is the reason for the failure. After the second try it must be the full
  // scripted text, with nothing of the reason left in it.
  expect(failed.content).toBe('The local service broke this reply off on purpose.');
  expect(await ask('messages:getStreamBody', { streamId: failed.streamId })).toMatchObject({ status: 'error' });
  await tell('replyContinue:continueAssistantMessage', { threadId: turn.threadId, messageId: turn.assistantId });
  expect((await reply(turn)).content).toBe(whole('error'));
});

test('an edited message gets a new reply in the place of the old one', async () => {
  const { threadId, userMessageId, assistantId, streamId } = await send('echo one');
  await reply({ threadId });
  await reply(await send('echo two', { threadId }));
  await tell('messages:updateUserMessage', { threadId, messageId: userMessageId, content: 'echo uno' });
  // Holds the new reply back, so that the row can be seen emptied and thinking before any text
  // arrives.
  service.backend.setPace(0, 'ana');
  await tell('messages:prepareAssistantRetryFromUser', { threadId, userMessageId });
  // Rows alternate between user and assistant, so index 1 is the reply to the first message.
  const again = (await rowsOf(threadId))[1];
  expect(again).toMatchObject({ id: assistantId, status: 'thinking', content: '' });
  expect(again?.streamId).not.toBe(streamId);
  goOn();
  // `reply` would return at once here, because the thread's last row is the second exchange, which
  // is complete already. Comparing all four texts also shows that this exchange was left alone.
  await vi.waitFor(async () => expect(await textsOf(threadId)).toEqual(['echo uno', 'uno', 'echo two', 'two']));
});

test('a branch has the thread up to a message, and rolling back leaves the branch alone', async () => {
  const first = await send('echo one');
  const { threadId } = first;
  await reply(first);
  const second = await send('show long', { threadId });
  // Keeps the second reply unfinished while the thread is branched from it and then rolled back.
  await holdAt(second.streamId, 40);
  const set = { control: 'cups', kind: 'slider', block: 0, value: 5 };
  // Both replies get the same control with the value 5. The branch at the first reply should then
  // hold one 5, the branch at the second two, and the thread itself none after it was rolled back.
  for (const { assistantId } of [first, second]) await tell('uiState:save', { threadId, messageId: assistantId, changes: [set] });
  const valuesIn = async (id: string) => (await ask<{ value: unknown }[]>('uiState:listForThread', { threadId: id })).map(({ value }) => value);
  const branch = await tell<{ threadId: string }>('threads:branchThread', { threadId, messageId: first.assistantId });
  const branchOfLive = await tell<{ threadId: string }>('threads:branchThread', { threadId, messageId: second.assistantId });
  await tell('threads:rollbackToMessage', { threadId, messageId: first.userMessageId });
  goOn();
  // Time for a reply that survived the rollback to write again, which would show up in the texts
  // or among the running threads.
  await new Promise((resolve) => setTimeout(resolve, 60));
  expect(await textsOf(threadId)).toEqual(['echo one']);
  expect(await textsOf(branch.threadId)).toEqual(['echo one', 'one']);
  // What was set in the blocks goes with their replies.
  expect(await Promise.all([threadId, branch.threadId, branchOfLive.threadId].map(valuesIn))).toEqual([[], [5], [5, 5]]);
  // The copy of an unfinished reply doesn't go on by itself: it is stopped and keeps the text that
  // had arrived.
  expect((await rowsOf(branchOfLive.threadId)).at(-1)).toMatchObject({ status: 'stopped', content: expect.stringMatching(/^A lighthouse/) });
  expect(await ask('threads:runningThreadIds')).toEqual([]);
});

test('words said during a reply steer it; queued messages follow when it has ended', async () => {
  const turn = await send('show long');
  const { threadId } = turn;
  await holdAt(turn.streamId, 40);
  await tell('messageQueue:enqueue', { threadId, content: 'echo taken back', options: OPTIONS });
  await tell('messageQueue:enqueue', { threadId, content: 'echo next', options: OPTIONS });
  await tell('steering:steer', { threadId, content: 'Say more about storms.' });
  const queue = () => ask<{ id: string; content: string; steer: boolean }[]>('messageQueue:listForThread', { threadId });
  expect((await queue()).map(({ content, steer }) => [content, steer])).toEqual([
    ['echo taken back', false],
    ['echo next', false],
    ['Say more about storms.', true],
  ]);
  // Takes out the first entry, so 'echo taken back' must be missing from the thread's texts at the
  // end.
  await tell('messageQueue:remove', { queuedId: (await queue())[0]?.id });
  goOn();
  const steered = await reply(turn, ({ phases }) => phases.some(({ kind }) => kind === 'steer'));
  const note = steered.phases.find(({ kind }) => kind === 'steer');
  expect(note?.content).toBe('Say more about storms.');
  // Stopping ends the reply like completing it does, so the message left in the queue is sent next
  // and gets its own answer.
  await tell('messages:updateAssistantMessage', { threadId, messageId: turn.assistantId, content: 'Enough.', status: 'stopped' });
  await vi.waitFor(async () => expect(await textsOf(threadId)).toEqual(['show long', 'Enough.', 'echo next', 'next']));
  expect(await queue()).toEqual([]);

  await tell('messages:resetAssistantMessage', { threadId, messageId: turn.assistantId });
  const again = (await rowsOf(threadId)).find(({ id }) => id === turn.assistantId);
  // Starting the reply over keeps the steering words. They move to offset 0, as there is no text
  // before them any more.
  expect(again?.phases[0]).toMatchObject({ kind: 'steer', content: 'Say more about storms.', contentOffset: 0 });
});

test('a question takes its answers once', async () => {
  const turn = await send('show question');
  const { threadId, assistantId: messageId } = turn;
  await reply(turn);
  const answers = [{ id: 'guests', selected: ['Two'], skipped: false }];
  await tell('messages:answerQuestionPhase', { threadId, messageId, answers });
  // A second answer is ignored without an error, so the answers saved first must still be there.
  await tell('messages:answerQuestionPhase', { threadId, messageId, answers: [] });
  expect((await reply(turn)).phases.at(-1)).toMatchObject({ answers, answered: true });
});

test('a picture is painted to its end after the reply was stopped, unless it was stopped too', async () => {
  const painting = ({ phases }: Row) => phases.at(-1)?.kind === 'image';
  // Each message begins a thread of its own, so the two pictures can be stopped independently.
  const [kept, dropped] = await Promise.all([send('show picture'), send('show picture')]);
  for (const turn of [kept, dropped]) {
    const { threadId, assistantId: messageId } = turn;
    const { phases } = await reply(turn, painting);
    await tell('messages:updateAssistantMessage', { threadId, messageId, content: '', status: 'stopped' });
    // Stopping the message leaves its picture going. The picture is stopped by its position among
    // the phases, here the last one.
    if (turn === dropped) await tell('messages:stopImageGeneration', { messageId, phaseIndex: phases.length - 1 });
  }
  // The row's status is 'stopped', so the default wait for 'complete' wouldn't do. The picture
  // counts as done when its phase is no longer pending.
  const painted = await reply(kept, ({ phases }) => !phases.at(-1)?.pending);
  const picture = await fetch((painted.phases.at(-1)?.images as string[])[0] ?? '');
  expect(picture.headers.get('content-type')).toBe('image/png');
  expect((await reply(dropped, () => true)).phases.at(-1)).toMatchObject({ stopped: true });
});

test('saved controls are reset, kept when only filled in, and counted either way', async () => {
  const turn = await send('echo list');
  const { threadId, assistantId: messageId } = turn;
  const change = { block: 0, kind: 'check' };
  const save = (changes: object[]) => tell('uiState:save', { threadId, messageId, changes: changes.map((each) => ({ ...change, ...each })) });
  expect(await save([{ control: 'a', value: true }, { control: 'b', value: true }])).toEqual({ saved: 2 });
  // The existing `a` stays true because of `ifAbsent`, `b` is removed and `c` is added. The count
  // is 3 all the same, as it covers the changes sent and not the rows that differ afterwards.
  expect(await save([{ control: 'a', value: false, ifAbsent: true }, { control: 'b', reset: true }, { control: 'c', value: 2, ifAbsent: true }])).toEqual({ saved: 3 });
  expect(await ask('uiState:listForThread', { threadId })).toEqual([
    { messageId, block: 0, control: 'a', value: true },
    { messageId, block: 0, control: 'c', value: 2 },
  ]);
  // Saved controls belong to the text of a reply, so they go when it is started over, and also
  // when the thread is rolled back to before it.
  await tell('messages:resetAssistantMessage', { threadId, messageId });
  expect(await ask('uiState:listForThread', { threadId })).toEqual([]);

  await save([{ control: 'a', value: true }]);
  await tell('threads:rollbackToMessage', { threadId, messageId: turn.userMessageId });
  expect(await ask('uiState:listForThread', { threadId })).toEqual([]);
});

test('a thread’s menu does what it says', async () => {
  const { threadId } = await send('echo Hello');
  const thread = async () => (await ask<{ id: string; title: string; titleStatus: string; pinnedAt?: number }[]>('threads:listForCurrentUser', {})).find(({ id }) => id === threadId);

  await tell('threads:updateThread', { threadId, title: ' Greetings ' });
  await tell('threads:setPinned', { threadId, pinned: true });
  expect(await thread()).toMatchObject({ title: 'Greetings', titleStatus: 'ready', pinnedAt: expect.any(Number) });
  // A title of spaces is empty once trimmed, and is refused.
  await expect(tell('threads:updateThread', { threadId, title: ' ' })).rejects.toThrow();

  await tell('threads:regenerateTitle', { threadId });
  expect(await thread()).toMatchObject({ titleStatus: 'generating' });
  await vi.waitFor(async () => expect(await thread()).toMatchObject({ titleStatus: 'ready' }));

  const shared = await tell<{ shareId: string }>('threads:shareThread', { threadId });
  // Sharing again returns the same id, so links given out earlier stay the thread's links.
  expect(await tell('threads:shareThread', { threadId })).toEqual(shared);

  await tell('threads:deleteThread', { threadId });
  expect(await thread()).toBeUndefined();
});

test('a thread tells how many code sessions wait in it, and they go with it', async () => {
  const { threadId } = await send('show session');
  const waiting = () => ask('codeTasks:waitingThreads');
  await vi.waitFor(async () => expect(await waiting()).toEqual([threadId]));
  expect(await ask('threads:listForCurrentUser')).toMatchObject([{ id: threadId, code: { count: 1 } }]);
  await tell('threads:deleteThread', { threadId });
  expect(await waiting()).toEqual([]);
});

test('a lock leaves no plain word of a reply, however often that was written', async () => {
  // Mirrors the stream rows that exist now: a change takes the old text out and puts the new one
  // in, a removal only takes it out.
  const texts = new Map<string, string>();
  service.backend.follow((writes) => {
    for (const { table, before, after } of writes) {
      if (table !== streams) continue;
      if (before) texts.delete(before.id);
      if (after) texts.set(after.id, (after as Stream).text);
    }
  });
  const { threadId, assistantId: messageId } = await send('echo secret');
  await reply({ threadId });
  // Makes a second reply to the same message, so that the lock has to deal with more than the
  // latest writing of it.
  await tell('messages:resetAssistantMessage', { threadId, messageId });
  await reply({ threadId });
  const sealed = `klk1.${'a'.repeat(16)}.${'a'.repeat(22)}`;
  const bodies = (await rowsOf(threadId)).map(({ id }) => ({ messageId: id, content: sealed }));
  await tell('lockedThreads:lockThread', { threadId, lock: { version: 1, salt: '', iterations: 1, passwordWrapped: '', recoveryWrapped: '' }, lockedTitle: sealed, bodies });
  // Empty means that no stream row is left at all, not merely that the texts were blanked.
  expect([...texts]).toEqual([]);
});
