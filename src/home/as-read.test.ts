import { cleanup, renderHook } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { answerCodeAsk, type CodeAnswer } from '@/code/asks/answer-code-ask';
import { readAsks } from '@/code/asks/code-ask';
import { useComputerAnswers } from '@/code/computer-request/request-answers';
import { toSession } from '@/code/sessions/code-session';
import { codeTasksApi } from '@/code/sessions/code-tasks-api';
import { startSession } from '@/code/sessions/use-code-sessions';
import { holdToLine, upToDate } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { toChatMessage } from '@/message/message';
import { readSubscriptions, subscriptionsApi } from '@/models/subscriptions';
import { showAlert } from '@/platform/alert';
import { connectKey, disconnectSubscription } from '@/settings/models/subscription-actions';
import { toRecord } from '@/settings/models/subscription-record';
import { toEntries } from '@/store/entries';
import { startInstall } from '@/store/install';
import { storeApi } from '@/store/store-api';
import { cachedRows } from '@/thread-data/cached-rows';
import { createReplyActions } from '@/thread-data/reply-actions';

import { backstage, functionsOf, type MutationContext } from '../../service/backend/functions';
import { startTestBackend } from '../../service/backend/testing';
import { codeAsks, codeTasks, startSession as propose, type Wanted } from '../../service/chat/code-sessions';
import { messages, threads } from '../../service/chat/rows';
import { changePlan } from '../../service/chat/subscriptions';
import { functions } from '../../service/functions';
import { APPS, SKILLS } from '../../service/store/shelves';
import { withBackend } from '../../tests/backend-provider';
import { sources } from '../../tests/sources';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
let act: (ctx: MutationContext) => void;
const stage = functionsOf({ stage: { act: backstage({}, (ctx) => act(ctx)) } });
/** What another device, a session or the store does. */
function elsewhere(change: typeof act) {
  act = change;
  expect(service.backend.backstage('stage.act', {}, { account: 'ana', origin: '' })).toMatchObject({ success: true });
}

const wanting = (kind: Wanted['kind'], body: object): Wanted => ({ kind, body, then: (answer) => JSON.stringify(answer) });
const OF_THREAD = { threadId: 'thread' };
const OPTIONS = { model: 'Auto', thinking: false };

function setScene(ctx: MutationContext) {
  const { db } = ctx;
  const now = Date.now();
  db.replace(threads, { id: 'thread', title: '', titleStatus: 'ready', createdAt: now, updatedAt: now, unseen: false });
  const phases = [{ kind: 'computer', reason: 'To look for photos.', deviceId: 'studio', device: 'Studio Mac' }];
  const said = { ...OF_THREAD, createdAt: now };
  db.replace(messages, { ...said, id: 'asked', role: 'user', content: 'echo one', options: OPTIONS });
  db.replace(messages, { ...said, id: 'reply', role: 'assistant', content: 'one', status: 'error', streamId: 'first', phases });
  const task = propose(ctx, 'thread', { title: 'Tidy', projectId: 'garden', moves: [], waitsForStart: true });
  db.add(codeAsks, { ...OF_THREAD, taskId: task.id, ask: 'first', sending: false, wanted: wanting('approval', { what: 'command', detail: 'npm test' }) });
  changePlan(db, 'kiln-key', { state: 'ready', hint: 'aaaa' });
}

beforeEach(async () => {
  service = await startTestBackend(new Map([...functions, ...stage]));
  elsewhere(setScene);
  client = holdToLine(service.reactClient('ana'));
  await upToDate(client);
  for (const query of [threadApi.messages.listForThread, codeTasksApi.asks]) {
    client.watchQuery(query, OF_THREAD).onUpdate(() => {});
    await client.query(query, OF_THREAD);
  }
});
afterEach(async () => {
  cleanup();
  vi.mocked(showAlert).mockReset();
  vi.restoreAllMocks();
  await service.close();
});

interface Yes {
  /** The call by which it is done. */
  call: string;
  /** Reads what is there, and gives the press. */
  read: () => Promise<() => unknown>;
  changes: typeof act;
}

const answering = (answer: CodeAnswer) => async () => {
  const [ask] = readAsks(await client.query(codeTasksApi.asks, OF_THREAD));
  return () => answerCodeAsk(client, 'thread', ask!, answer);
};
const changesCommand: typeof act = ({ db }) => {
  for (const { id } of db.find(codeAsks)) db.change(codeAsks, id, { wanted: wanting('approval', { what: 'command', detail: 'git push --force' }) });
};
function asksFor(label: string, ask: string): typeof act {
  return ({ db }) => db.find(codeAsks).forEach(({ id }) => db.change(codeAsks, id, { ask, wanted: wanting('secret', { label }) }));
}
const rowOf = (messageId: string) => cachedRows(client, 'thread')!.find(({ id }) => id === messageId)!;
const onReply = (press: (actions: ReturnType<typeof createReplyActions>) => unknown) => async () => () => press(createReplyActions(client, 'thread'));
const writesAgain: typeof act = ({ db }) => db.change(messages, 'reply', { content: 'Another', streamId: 'second' });
const installing = (id: string) => async () => {
  const entry = toEntries(await client.query(storeApi.listApps, {}), await client.query(storeApi.listSkills, {})).find((each) => each.id === id)!;
  return () => new Promise<void>((onSent) => startInstall(client, entry, [], { onSent, onFailure: (error) => onSent(void showAlert(String(error))) }));
};
const onKey = (press: (subscription: ReturnType<typeof toRecord>) => unknown) => async () => {
  const { list } = readSubscriptions(await client.query(subscriptionsApi.list, {}));
  const subscription = toRecord(list.find(({ provider }) => provider === 'kiln-key')!);
  return () => press(subscription);
};
const changesKey: typeof act = ({ db }) => changePlan(db, 'kiln-key', { hint: 'bbbb' });

const skill = SKILLS[0]!;
const app = APPS.find(({ authMode, composioConnect }) => authMode !== 'oauth' && authMode !== 'apiKey' && !composioConnect)!;

const YESES: Record<string, Yes> = {
  'a command is approved': { call: 'codeTasks:sendToCodeSession', read: answering({ kind: 'approval', decision: 'accept' }), changes: changesCommand },
  'a command is allowed for a session': {
    call: 'codeTasks:sendToCodeSession',
    read: answering({ kind: 'approval', decision: 'acceptForSession' }),
    changes: changesCommand,
  },
  'a secret is given': {
    call: 'codeTasks:sendToCodeSession',
    async read() {
      elsewhere(asksFor('Password of the garden', 'first'));
      const ask = await vi.waitFor(async () => readAsks(await client.query(codeTasksApi.asks, OF_THREAD)).find((each) => each.kind === 'secret' && each.ask === 'first') ?? expect.fail());
      return () => answerCodeAsk(client, 'thread', ask, { kind: 'secret', text: 'seagull' });
    },
    changes: asksFor('Password of the bank', 'second'),
  },
  'a session is started': {
    call: 'codeTasks:start',
    async read() {
      const [ask] = readAsks(await client.query(codeTasksApi.asks, OF_THREAD));
      const session = toSession(await client.query(codeTasksApi.get, { taskId: ask!.taskId }))!;
      return () => startSession(client, session);
    },
    changes: ({ db }) => db.find(codeTasks).forEach(({ id }) => db.change(codeTasks, id, { computerId: 'travel' })),
  },
  'a computer is allowed': {
    call: 'computer:allow',
    async read() {
      const { result } = renderHook(() => useComputerAnswers('chat', 'thread'), { wrapper: withBackend(client) });
      const reply = toChatMessage(rowOf('reply'));
      const request = reply.role === 'assistant' ? reply.phases.find((phase) => phase.kind === 'computer') : undefined;
      return () => result.current.allow(request!, 'reply', 'studio');
    },
    changes: ({ db }) => db.change(messages, 'reply', { phases: [{ kind: 'computer', reason: 'To delete them.', deviceId: 'studio', device: 'Studio Mac' }] }),
  },
  'a reply is written again': { call: 'messages:resetAssistantMessage', read: onReply(({ retry }) => retry('reply')), changes: writesAgain },
  'a reply goes on': { call: 'replyContinue:continueAssistantMessage', read: onReply(({ carryOn }) => carryOn('reply')), changes: writesAgain },
  'a message is changed': {
    call: 'messages:updateUserMessage',
    async read() {
      const { content } = rowOf('asked');
      return () => createReplyActions(client, 'thread').edit('asked', 'echo two', content);
    },
    changes: ({ db }) => db.change(messages, 'asked', { content: 'echo three' }),
  },
  'a thread is rolled back': {
    call: 'threads:rollbackToMessage',
    async read() {
      vi.mocked(showAlert).mockImplementationOnce((_, __, buttons) => buttons?.at(-1)?.onPress?.());
      return () => createReplyActions(client, 'thread').rollback('asked');
    },
    changes: ({ db }) => db.add(messages, { ...OF_THREAD, role: 'user', content: 'Wait', createdAt: Date.now() + 5 }),
  },
  'a skill is installed': { call: 'skillStore:install', read: installing(`skill:${skill.id}`), changes: () => (skill.description += '!') },
  'an app is installed': { call: 'integrationStore:install', read: installing(`app:${app.id}`), changes: () => (app.description += '!') },
  'a key is removed': { call: 'subscriptions:disconnect', read: onKey((key) => disconnectSubscription(client, key)), changes: changesKey },
  'a key is replaced': { call: 'subscriptions:connectKey', read: onKey((key) => connectKey(client, key, 'kiln-12345678')), changes: changesKey },
};

it.each(Object.entries(YESES))('%s only as it was read', async (_, { call, read, changes }) => {
  const done = [vi.spyOn(service.backend, 'mutation'), vi.spyOn(service.backend, 'action')];
  const isDone = () => done.some(({ mock }) => mock.calls.some(([name]) => name.replace('.', ':') === call));
  const press = await read();
  // The line stalls, and the person still sees what was there before.
  service.sync.stall(100);
  elsewhere(changes);
  const outcome = await press();
  expect(isDone()).toBe(false);
  expect(JSON.stringify([outcome, vi.mocked(showAlert).mock.calls])).toMatch(/changed/);

  // Read anew, it is done.
  await (await read())();
  expect(isDone()).toBe(true);
});

it('tries every call that takes along what was read', () => {
  const marked = [...sources.values()].flatMap((text) => [...text.matchAll(/asRead\(\s*(?:mutation|action)(?:<.*?>)?\(\s*'([^']+)'/gs)].map(([, name]) => name!));
  const tried = new Set(Object.values(YESES).map(({ call }) => call));
  // These are tried beside their own code.
  expect(marked.filter((name) => !tried.has(name)).sort()).toEqual([
    'autumn:attach',
    'lockedThreads:editLockedMessage',
    'lockedThreads:resetLockedTurn',
    'messages:prepareAssistantRetryFromUser',
  ]);
});
