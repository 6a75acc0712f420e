import { cleanup, renderHook, waitFor } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import type { OutgoingMessage } from '@/foundation/backend/message-parts';
import { api } from '@/foundation/backend/api';
import { connectionOf, holdToLine } from '@/foundation/backend/line';
import { keepValue } from '@/foundation/kept-values';
import type { ServerRow } from '@/message/server-row';
import { showAlert } from '@/platform/alert';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { withBackend } from '../../tests/backend-provider';
import { lockElsewhere } from '../../tests/lock-elsewhere';
import { cachedRows } from './cached-rows';
import { lockOf } from './locks';
import type { SendPlace } from './message-send';
import { useSendMessage } from './use-send-message';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn() }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(functions);
  service.backend.setPace(50);
  client = service.reactClient();
});
afterEach(async () => {
  cleanup();
  vi.mocked(showAlert).mockClear();
  await service.close();
});

const MESSAGE: OutgoingMessage = { text: 'echo hello' };
const PLACE: SendPlace = { threadId: null, temporary: false, projectId: null };
const PICTURE = {
  id: 'a',
  name: 'a.png',
  size: 3,
  type: 'image/png',
  url: 'https://a.example/a.png',
  width: 4,
  height: 3,
};

const open = () => {
  const { result } = renderHook(useSendMessage, { wrapper: withBackend(client) });
  return (message: Partial<OutgoingMessage>, place?: Partial<SendPlace>) =>
    result.current({ ...MESSAGE, ...message }, { ...PLACE, ...place });
};

/** What the backend was asked to store, from the first try to the last. */
function watchSends() {
  const mutation = vi.spyOn(client, 'mutation');
  return () =>
    mutation.mock.calls.map(([, args]) => args as { attachments?: object[]; options: Record<string, unknown> });
}

async function textsOf(threadId: string) {
  const rows = (await client.query(api.messages.listForThread, { threadId })) as ServerRow[];
  return rows.filter(({ role }) => role === 'user').map(({ content }) => content);
}

it.each(['before it leaves', 'before it is stored', 'after it was stored'])(
  'a message whose connection breaks %s stands there once',
  async (when) => {
    const send = open();
    const first = await send({ text: 'echo first' });
    const threadId = first!.threadId;
    if (when === 'before it leaves') service.sync.cut();
    else {
      const call = 'messages.sendUserMessage';
      service.backend.switches.setTrap({
        kind: 'cut',
        call,
        when: when === 'before it is stored' ? 'before' : 'after',
      });
    }
    const turn = await send({}, { threadId });
    expect(turn).toMatchObject({ threadId });
    expect(await textsOf(threadId)).toEqual(['echo first', 'echo hello']);
    expect(showAlert).not.toHaveBeenCalled();
  },
);

it('leaves out what an older backend refuses, and does so from then on', async () => {
  const send = open();
  const sends = watchSends();
  service.backend.switches.setLacks(['progress', 'width', 'height']);
  const both = await Promise.all([send({ attachments: [PICTURE] }), send({})]);
  expect(both).not.toContain(null);

  const before = sends().length;
  await send({});
  expect(sends().length).toBe(before + 1);
  expect(sends().at(-1)?.options).toEqual({
    routed: true,
    model: 'Auto',
    search: true,
    thinking: false,
    imageSearch: true,
    ui: true,
    media: true,
    python: true,
  });
  expect(showAlert).not.toHaveBeenCalled();
});

const TO_SESSION = { codeTarget: { taskId: 'c', title: 'C' } };

it.each<[string, Partial<OutgoingMessage>, Partial<SendPlace>, object]>([
  [
    'a new chat',
    TO_SESSION,
    { deviceId: 'd', projectId: 'p' },
    { content: 'echo hello', device: 'd', project: 'p' },
  ],
  ['a temporary chat', {}, { deviceId: 'd', projectId: 'p', temporary: true }, { content: 'echo hello', incognito: true }],
  [
    'a thread',
    TO_SESSION,
    { threadId: 't', deviceId: 'd', projectId: 'p' },
    { threadId: 't', content: 'echo hello', codeTarget: 'c' },
  ],
  [
    'files and mentions',
    { text: ' ', attachments: [PICTURE], mentions: { integrations: [{ serverId: 's', name: 'S' }], skills: [] } },
    {},
    { content: '', attachments: [PICTURE], integrations: [{ serverId: 's', name: 'S' }] },
  ],
])('tells the backend of %s what belongs to it', async (_, message, place, expected) => {
  keepValue('threads', 'ana', [{ id: 't', title: '', createdAt: 1, updatedAt: 1, locked: false }]);
  const sends = watchSends();
  await open()(message, place);
  const { options: __, ...args } = sends()[0]!;
  expect(args).toEqual(expected);
});

it('says why a message did not go, and nothing of an empty one', async () => {
  const send = open();
  expect(await send({ text: ' \n' })).toBeNull();
  expect(showAlert).not.toHaveBeenCalled();
  service.backend.switches.setTrap({
    kind: 'fail',
    call: 'messages.sendUserMessage',
    words: '',
    data: 'You are out of messages.',
  });
  expect(await send({})).toBeNull();
  expect(vi.mocked(showAlert).mock.calls).toEqual([["Couldn't send your message", 'You are out of messages.']]);
});

it('moves the thread to the top of the list before the backend has the message', async () => {
  const send = open();
  const older = await send({ text: 'echo older' });
  await new Promise((resolve) => setTimeout(resolve, 5));
  await send({ text: 'echo newer' });
  const list = client.watchQuery(api.threads.listForCurrentUser, {});
  const running = client.watchQuery(api.threads.runningThreadIds, {});
  const ends = [list.onUpdate(() => {}), running.onUpdate(() => {})];
  await waitFor(() => expect(running.localQueryResult()).toEqual([]));

  service.backend.switches.setDelay(200);
  const sent = send({}, { threadId: older!.threadId });
  await Promise.resolve();
  const threads = list.localQueryResult() as { id: string; updatedAt: number }[];
  expect([...threads].sort((a, b) => b.updatedAt - a.updatedAt)[0]?.id).toBe(older!.threadId);
  expect(running.localQueryResult()).toEqual([older!.threadId]);
  await sent;
  for (const end of ends) end();
});

it('leaves no plain words in a thread that another device has locked while they waited for a connection', async () => {
  holdToLine(client);
  const send = open();
  const { threadId } = (await send({ text: 'echo first' }))!;
  const watched = client.watchQuery(api.messages.listForThread, { threadId }).onUpdate(() => {});
  await vi.waitFor(() => expect(cachedRows(client, threadId)?.at(-1)?.status).toBe('complete'));
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.sync.cut();
  await vi.waitFor(() => expect(connectionOf(client)).toBe('lost'));

  const refused = expect(send({ text: 'my secret' }, { threadId })).rejects.toThrow('This thread is locked.');
  lockElsewhere(service.backend, threadId);
  const taken = vi.spyOn(service.backend, 'mutation');
  refuse.mockRestore();
  window.dispatchEvent(new Event('online'));
  await refused;
  expect(JSON.stringify(taken.mock.calls)).not.toContain('secret');
  watched();
});

it('sends as it is what has waited while another device has taken the lock off', async () => {
  holdToLine(client);
  const send = open();
  const { threadId } = (await send({ text: 'echo first' }))!;
  const watched = client.watchQuery(api.messages.listForThread, { threadId }).onUpdate(() => {});
  await vi.waitFor(() => expect(cachedRows(client, threadId)?.at(-1)?.status).toBe('complete'));
  lockElsewhere(service.backend, threadId);
  await vi.waitFor(() => expect(lockOf(client, threadId)).toBe('shut'));
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.sync.cut();
  await vi.waitFor(() => expect(connectionOf(client)).toBe('lost'));

  const sent = send({ text: 'echo second' }, { threadId });
  const bodies = cachedRows(client, threadId)!.map(({ id: messageId }) => ({ messageId, content: 'plain' }));
  const removed = service.backend.mutation('lockedThreads:removeLock', { threadId, title: 'Plain', bodies }, { account: 'ana', origin: '' });
  expect(removed.success).toBe(true);
  refuse.mockRestore();
  window.dispatchEvent(new Event('online'));
  expect(await sent).toMatchObject({ threadId });
  expect((await textsOf(threadId)).at(-1)).toBe('echo second');
  watched();
});
