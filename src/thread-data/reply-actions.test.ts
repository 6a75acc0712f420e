import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { setThreadHost, type ThreadHost } from '@/app-state/thread-host';
import type { OutgoingMessage } from '@/foundation/backend/message-parts';
import { api } from '@/foundation/backend/api';
import { carries, connectionOf, holdToLine, LostLine } from '@/foundation/backend/line';
import { wishes } from '@/foundation/backend/wishes';
import { forgetKeptValues, keepValue } from '@/foundation/kept-values';
import { openText } from '@/locked/sealed-text';
import { forgetKey, holdKey } from '@/locked/thread-keys';
import type { Question } from '@/message/questions';
import type { ServerRow } from '@/message/server-row';
import { showAlert, type ShowAlert } from '@/platform/alert';
import { randomBytes } from '@/platform/random-bytes';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { lockElsewhere } from '../../tests/lock-elsewhere';
import { OPTIONS, say } from '../../tests/say';
import { awaitedValues } from './awaited-values';
import { cachedRows } from './cached-rows';
import { beginSend, dropSend, settleSend, stopSendsUnderWay, type SentTurn } from './chat-book';
import { outbox } from './outbox';
import { createReplyActions, recordAnswers } from './reply-actions';
import { forgetShownText, noteShownText } from './shown-text';
import { findLiveRow, stopLiveReply } from './stop-reply';
import { wishToStop } from './stop-wish';
import { withEdits } from './with-edits';

vi.mock('@/platform/alert', () => ({ showAlert: vi.fn<ShowAlert>() }));
vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(functions);
  service.backend.setPace(50);
  client = holdToLine(service.reactClient('ana'));
});
afterEach(async () => {
  vi.mocked(showAlert).mockReset();
  forgetKeptValues();
  await service.close();
});

/** For what happens in the midst of a reply, which a busy machine would otherwise see only when it is over. */
const writeSlowly = () => service.backend.setPace(5);

const send = (content: string, threadId?: string): Promise<SentTurn> => say(client, content, { threadId });

/** Follows a thread as its screen does, and gives its actions. */
function open(threadId: string) {
  client.watchQuery(api.messages.listForThread, { threadId }).onUpdate(() => {});
  const rows = () => cachedRows(client, threadId) ?? [];
  const actions = createReplyActions(client, threadId);
  const ended = () => vi.waitFor(() => expect(rows().at(-1)).toMatchObject({ status: 'complete' }));
  return { rows, texts: () => rows().map(({ content }) => content), actions, ended };
}

const titles = () => vi.mocked(showAlert).mock.calls.map(([title]) => title);

it('changes a message and has its reply written again', async () => {
  const { threadId, userMessageId } = await send('echo one');
  const { texts, actions, ended } = open(threadId);
  await ended();
  expect(await actions.edit(userMessageId, 'echo two', 'echo one')).toBe(true);
  await vi.waitFor(() => expect(texts()).toEqual(['echo two', 'two']));
});

it('makes a second edit whole although the line goes under both of its calls', async () => {
  const { threadId, userMessageId } = await send('echo one');
  const { texts, actions, ended } = open(threadId);
  await ended();
  const { mutation } = client;
  let second: Promise<unknown> | undefined;
  let calls = 0;
  vi.spyOn(client, 'mutation').mockImplementation(async (...call) => {
    calls += 1;
    if (calls === 3 || calls === 5) throw new LostLine(true);
    const answer = await mutation.apply(client, call);
    // The first one has had its reply written, and doesn't know yet.
    if (calls === 2) second = actions.edit(userMessageId, 'echo three', 'echo two');
    return answer;
  });
  expect(await actions.edit(userMessageId, 'echo two', 'echo one')).toBe(true);
  expect(await second).toBe(true);
  await vi.waitFor(() => expect(texts()).toEqual(['echo three', 'three']));
  expect(titles()).toEqual([]);
});

it('shows an edit at once, and the old words again by the time it tells of a failure', async () => {
  const { threadId, userMessageId } = await send('echo one');
  const { rows, actions, ended } = open(threadId);
  await ended();
  service.backend.switches.setTrap({ kind: 'fail', call: 'messages.updateUserMessage', words: 'Thread not found' });
  const edit = actions.edit(userMessageId, 'echo two', 'echo one');
  expect(withEdits(rows(), outbox.get())[0]?.content).toBe('echo two');
  expect(await edit).toBe(false);
  expect(withEdits(rows(), outbox.get())[0]?.content).toBe('echo one');
  expect(titles()).toEqual(["Couldn't save your edit"]);
});

it('seals an edit of a thread that another device has locked while it waited for a line', async () => {
  const { threadId, userMessageId } = await send('echo one');
  const { rows, actions, ended } = open(threadId);
  await ended();
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.sync.cut();
  await vi.waitFor(() => expect(connectionOf(client)).toBe('lost'));
  const key = randomBytes(32);
  const edit = actions.edit(userMessageId, 'my secret', 'echo one');
  lockElsewhere(service.backend, threadId, key);
  holdKey(threadId, key);
  const taken = vi.spyOn(service.backend, 'mutation');
  refuse.mockRestore();
  window.dispatchEvent(new Event('online'));
  expect(await edit).toBe(true);
  expect(JSON.stringify(taken.mock.calls)).not.toContain('secret');
  expect(openText(key, rows()[0]!.content)).toBe('my secret');
  forgetKey(threadId);
});

it.each(['has gone', 'only looks whole'])('never writes a locked reply anew once it has said so of a line that %s', async (line) => {
  const { threadId, assistantId } = await send('echo one');
  const { rows, actions, ended } = open(threadId);
  await ended();
  const key = randomBytes(32);
  lockElsewhere(service.backend, threadId, key);
  holdKey(threadId, key);
  await vi.waitFor(() => expect(rows()[0]?.sealed).toBe(true));
  const refuse = vi.spyOn(service.sync, 'accept');
  if (line === 'has gone') {
    refuse.mockImplementation((socket) => socket.close());
    service.sync.cut();
    await vi.waitFor(() => expect(connectionOf(client)).toBe('lost'));
  } else service.sync.stall(7000);
  expect(await actions.retry(assistantId)).toBe(false);
  expect(titles()).toEqual(["Couldn't try that reply again"]);
  const taken = vi.spyOn(service.backend, 'mutation');
  refuse.mockRestore();
  window.dispatchEvent(new Event('online'));
  await carries(client);
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(taken).not.toHaveBeenCalled();
  forgetKey(threadId);
});

it('counts an edit as saved when only the new reply failed, and says so', async () => {
  const { threadId, userMessageId } = await send('echo one');
  const { texts, actions, ended } = open(threadId);
  await ended();
  const call = 'messages.prepareAssistantRetryFromUser';
  service.backend.switches.setTrap({ kind: 'fail', call, words: 'No room' });
  expect(await actions.edit(userMessageId, 'echo two', 'echo one')).toBe(true);
  expect(texts()).toEqual(['echo two', 'one']);
  expect(titles()).toEqual(["Couldn't write a new reply"]);
});

it('writes a reply again where the backend can’t let it go on', async () => {
  const { threadId, assistantId, streamId } = await send('show error');
  const { rows, actions } = open(threadId);
  await vi.waitFor(() => expect(rows().at(-1)?.status).toBe('error'));
  service.backend.setPace(0);
  service.backend.switches.setLacks(['replyContinue.continueAssistantMessage']);
  expect(await actions.carryOn(assistantId)).toBe(true);
  expect(rows().at(-1)).toMatchObject({ id: assistantId, content: '', status: 'thinking' });
  expect(rows().at(-1)?.streamId).not.toBe(streamId);
  expect(titles()).toEqual([]);
});

it('gives up a retry whose values find no connection, instead of trying again hours later', async () => {
  const { threadId, assistantId } = await send('echo one');
  const { actions, ended } = open(threadId);
  await ended();
  let arrive = () => {};
  awaitedValues.set(assistantId, { threadId, sending: new Promise((resolve) => (arrive = resolve)) });
  const mutation = vi.spyOn(client, 'mutation');
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const retried = actions.retry(assistantId);
  await vi.advanceTimersByTimeAsync(15_000);
  vi.useRealTimers();
  awaitedValues.clear();
  arrive();
  expect(await retried).toBe(false);
  expect(titles()).toEqual(["Couldn't try that reply again"]);
  expect(mutation).not.toHaveBeenCalled();
});

it('rolls back once the person has agreed, and stops the reply under way', async () => {
  const first = await send('echo one');
  const { rows, texts, actions, ended } = open(first.threadId);
  await ended();
  writeSlowly();
  await send('show long', first.threadId);
  await vi.waitFor(() => expect(findLiveRow(rows())).toBeDefined());

  const answer = (how: 'dismiss' | 'agree') =>
    vi
      .mocked(showAlert)
      .mockImplementationOnce((_, __, buttons, options) =>
        how === 'dismiss' ? options?.onDismiss?.() : buttons?.find(({ style }) => style === 'destructive')?.onPress?.(),
      );
  answer('dismiss');
  expect(await actions.rollback(first.assistantId)).toBe(false);
  expect(findLiveRow(rows())).toBeDefined();

  answer('agree');
  expect(await actions.rollback(first.assistantId)).toBe(true);
  expect(texts()).toEqual(['echo one', 'one']);
  expect(titles()).toEqual(['Roll back to this point?', 'Roll back to this point?']);
});

it('rolls nothing back that has come from another device since the person was asked', async () => {
  const { threadId, assistantId } = await send('echo one');
  const { texts, actions, ended } = open(threadId);
  await ended();
  vi.mocked(showAlert).mockImplementationOnce((_, __, buttons) => {
    // The line has stalled: nothing shows it here.
    service.sync.stall(1000);
    service.backend.mutation('messages:sendUserMessage', { threadId, content: 'echo two', options: OPTIONS }, { account: 'ana', origin: '' });
    buttons?.at(-1)?.onPress?.();
  });
  expect(await actions.rollback(assistantId)).toBe(false);
  expect(texts()).toContain('echo two');
  expect(titles().at(-1)).toBe("Couldn't roll the thread back");
});

it.each([
  ['what was on screen', 'A light'],
  ['all that has arrived when no screen told', undefined],
])('stops a reply and keeps %s', async (_, shown) => {
  writeSlowly();
  const { threadId, assistantId, streamId } = await send('show long');
  const { rows } = open(threadId);
  const body = client.watchQuery(api.messages.getStreamBody, { streamId });
  body.onUpdate(() => {});
  const streamed = () => (body.localQueryResult() as { text: string } | undefined)?.text ?? '';
  await vi.waitFor(() => expect(streamed().length).toBeGreaterThan(rows().at(-1)!.content.length));
  service.backend.setPace(0);
  if (shown) noteShownText(assistantId, shown);

  const arrived = streamed();
  stopLiveReply(client, threadId);
  expect(rows().at(-1)).toMatchObject({ content: shown ?? arrived, status: 'stopped' });
  await vi.waitFor(async () => {
    const stored = (await client.query(api.messages.listForThread, { threadId })) as ServerRow[];
    expect(stored.at(-1)).toMatchObject({ content: shown ?? arrived, status: 'stopped' });
  });
  forgetShownText(assistantId);
});

it('stops the reply to a message that was still on its way', async () => {
  const { localId } = beginSend('new:1', { text: 'show long', attachments: [] });
  stopSendsUnderWay('new:1', ({ threadId, assistantId: messageId, streamId }) => wishToStop(client, { threadId, messageId, streamId, content: '' }));
  const turn = await send('show long');
  settleSend('new:1', localId, turn);
  dropSend('new:1', localId);
  const { rows } = open(turn.threadId);
  await vi.waitFor(() => expect(rows().at(-1)).toMatchObject({ content: '', status: 'stopped' }));
  const written = () => client.query(api.messages.getStreamBody, { streamId: turn.streamId });
  const before = await written();
  await new Promise((resolve) => setTimeout(resolve, 60));
  expect(await written()).toEqual(before);
});

it('says nothing of a stop that finds its thread gone', async () => {
  service.backend.setPace(0);
  const { threadId } = await send('show long');
  const { rows } = open(threadId);
  await vi.waitFor(() => expect(findLiveRow(rows())).toBeDefined());
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.sync.cut();
  await vi.waitFor(() => expect(connectionOf(client)).toBe('lost'));
  stopLiveReply(client, threadId);
  expect(findLiveRow(rows())).toBeUndefined();
  service.backend.mutation('threads:deleteThread', { threadId }, { account: 'ana', origin: '' });
  refuse.mockRestore();
  window.dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(wishes.get()).toEqual([]));
  expect(titles()).toEqual([]);
});

it('stops the picture that a stopped reply was painting', async () => {
  writeSlowly();
  const { threadId } = await send('show picture');
  const { rows } = open(threadId);
  const painting = () => (rows().at(-1)?.phases as { kind: string; pending?: true; stopped?: true }[]).at(-1);
  await vi.waitFor(() => expect(painting()).toMatchObject({ kind: 'image', pending: true }));
  service.backend.setPace(0);
  stopLiveReply(client, threadId);
  await vi.waitFor(() => expect(painting()).toMatchObject({ stopped: true }));
});

it('takes no reply of a call for the one being written', () => {
  const row = (id: string, fields: object): ServerRow => ({
    id,
    role: 'assistant',
    content: '',
    createdAt: 1,
    ...fields,
  });
  const live = row('a', { status: 'streaming' });
  expect(findLiveRow([live, row('b', { status: 'thinking', voice: true })])).toBe(live);
  // An older one that is written again.
  expect(findLiveRow([live, row('b', { status: 'complete' })])).toBe(live);
});

const QUESTIONS: Question[] = [{ id: 'guests', prompt: 'How many?', type: 'single' }];
const ANSWERS = [{ id: 'guests', selected: ['Two'] }];

it.each([false, true])(
  'sends answers through the open chat and notes them on the question: locked %s',
  async (locked) => {
    const { threadId, assistantId } = await send('show question');
    const { rows, actions, ended } = open(threadId);
    await ended();
    keepValue('threads', 'ana', [{ id: threadId, title: '', createdAt: 1, updatedAt: 1, locked }]);
    const said: OutgoingMessage[] = [];
    const say = async (message: OutgoingMessage) => {
      said.push(message);
      message.onSent?.();
      return true;
    };
    const mutation = vi.spyOn(client, 'mutation');
    const end = setThreadHost({ say } as ThreadHost);
    expect(await actions.answerQuestion(assistantId, QUESTIONS, ANSWERS)).toBe(true);
    end();
    expect(said).toMatchObject([{ text: 'Two', answering: { messageId: assistantId, answers: ANSWERS } }]);
    // A locked thread's words must not leave the phone.
    if (locked) expect(mutation).not.toHaveBeenCalled();
    else expect((rows().at(-1)?.phases as object[]).at(-1)).toMatchObject({ answers: ANSWERS, answered: true });

    expect(await actions.answerQuestion(assistantId, QUESTIONS, ANSWERS)).toBe(false);
    expect(titles()).toEqual(["Couldn't send your answer"]);
  },
);

it('notes no answers on a question that was asked anew before they arrived', async () => {
  const { threadId, assistantId } = await send('show question');
  const { rows, actions, ended } = open(threadId);
  await ended();
  const say: ThreadHost['say'] = async ({ onSent }) => {
    await actions.retry(assistantId);
    await vi.waitFor(() => expect(rows().at(-1)).toMatchObject({ status: 'complete', phases: [{}, expect.anything()] }));
    await onSent?.();
    return true;
  };
  const end = setThreadHost({ say } as ThreadHost);
  await actions.answerQuestion(assistantId, QUESTIONS, ANSWERS);
  end();
  expect(JSON.stringify(rows().at(-1)?.phases)).not.toContain('"answered":true');
});

it('notes answers on their question also when the backend has refused that once', async () => {
  const { threadId, assistantId: messageId } = await send('show question');
  const { rows, ended } = open(threadId);
  await ended();
  service.backend.switches.setTrap({ kind: 'fail', call: 'messages.answerQuestionPhase', words: 'Server Error' });
  await recordAnswers(client, { threadId, messageId }, ANSWERS);
  expect((rows().at(-1)?.phases as object[]).at(-1)).toMatchObject({ answers: ANSWERS, answered: true });
});

it('makes one branch for two presses, and opens it', async () => {
  const { threadId, assistantId } = await send('echo one');
  const openThread = vi.fn<ThreadHost['openThread']>().mockResolvedValue(true);
  const end = setThreadHost({ openThread, isTemporary: () => false } as Partial<ThreadHost> as ThreadHost);
  const { actions } = open(threadId);
  expect(await Promise.all([actions.branch(assistantId), actions.branch(assistantId)])).toEqual([true, true]);
  end();
  expect(openThread).toHaveBeenCalledOnce();
  const [branch] = openThread.mock.calls[0] as [string];
  expect(branch).not.toBe(threadId);
  expect(await client.query(api.messages.listForThread, { threadId: branch })).toHaveLength(2);
});

it('saves nothing of a temporary chat before its person has agreed, and asks them once', async () => {
  const { threadId, assistantId } = await send('echo one');
  const listed = async () => ((await client.query(api.threads.listForCurrentUser, {})) as { id: string }[]).length;
  const before = await listed();
  const openThread = vi.fn<ThreadHost['openThread']>().mockResolvedValue(true);
  const end = setThreadHost({ openThread, isTemporary: (id) => id === threadId } as Partial<ThreadHost> as ThreadHost);
  const { actions } = open(threadId);
  for (const [answer, copies] of [['Cancel', 0], ['Save branch', 1]] as const) {
    vi.mocked(showAlert).mockImplementationOnce((_, __, buttons) => buttons?.find(({ text }) => text === answer)?.onPress?.());
    expect(await actions.branch(assistantId)).toBe(copies > 0);
    expect(await listed()).toBe(before + copies);
    expect(openThread).toHaveBeenCalledTimes(copies);
  }
  end();
  expect(openThread).toHaveBeenCalledWith(expect.any(String), true);
});

it('does nothing with a message that the backend doesn’t have, or without a thread', async () => {
  const mutation = vi.spyOn(client, 'mutation');
  const actions = [createReplyActions(client, 't'), createReplyActions(client, null)];
  const results = actions.flatMap((each, index) => {
    const id = index === 0 ? 'local-1' : 'm';
    return [
      each.retry(id),
      each.carryOn(id),
      each.edit(id, 'x', ''),
      each.branch(id),
      each.rollback(id),
      each.answerQuestion(id, [], []),
      each.stopPaint({ messageId: id, phaseIndex: 0 }),
    ];
  });
  expect(new Set(await Promise.all(results))).toEqual(new Set([false]));
  expect(mutation).not.toHaveBeenCalled();
  expect(titles()).toEqual([]);
});
