import { cleanup, renderHook, waitFor } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { holdToLine } from '@/foundation/backend/line';
import { setThreadHost, type ThreadHost } from '@/app-state/thread-host';
import { api } from '@/foundation/backend/api';
import { heldAnswer } from '@/foundation/backend/held-answer';
import { forgetKeptValues, keepValue } from '@/foundation/kept-values';
import { underWay } from '@/locked/turns-under-way';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { withBackend } from '../../tests/backend-provider';
import { say } from '../../tests/say';
import { outbox } from './outbox';
import { useWhileReplying } from './use-while-replying';
import { queueApi } from './queue-api';
import { stillWanted, type WaitingMessage } from './while-replying';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(functions);
  client = service.reactClient();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(async () => {
  cleanup();
  vi.restoreAllMocks();
  forgetKeptValues();
  await service.close();
});

/** A chat whose reply stands still in its midst. */
async function open({ incognito = false } = {}) {
  const { result } = renderHook(({ threadId }: { threadId: string | null }) => useWhileReplying({ threadId }), {
    wrapper: withBackend(client),
    initialProps: { threadId: null },
  });
  expect(await result.current.send('queue', { text: 'x' })).toBe('This chat hasn’t started yet.');
  const { threadId } = await say(client, 'show long', { incognito });
  service.backend.setPace(0);
  cleanup();
  const chat = renderHook(() => useWhileReplying({ threadId }), { wrapper: withBackend(client) }).result;
  await waitFor(() => expect(heldAnswer(client, queueApi.listForThread, { threadId })).toEqual([]));
  const waiting = () => chat.current.waiting.map(({ content, steer }) => [content, steer]);
  return { threadId, chat, waiting };
}

const PICTURE = {
  id: 'a',
  name: 'a.png',
  size: 3,
  type: 'image/png',
  url: 'https://a.example/a.png',
  width: 4,
  height: 3,
};

it('steers with words alone; all else waits for its turn, and can be taken back', async () => {
  const { chat, waiting } = await open();
  const { send } = chat.current;
  expect(await send('queue', { text: ' echo next ' })).toBeNull();
  expect(await send('steer', { text: 'look at this', attachments: [PICTURE] })).toBeNull();
  expect(await send('steer', { text: 'shorter' })).toBeNull();
  await waitFor(() =>
    expect(waiting()).toEqual([
      ['shorter', true],
      ['echo next', false],
      ['look at this', false],
    ]),
  );
  expect(await chat.current.remove(chat.current.waiting[1]!.id)).toBeNull();
  await waitFor(() => expect(waiting()).toHaveLength(2));
});

it('keeps what it could take back only later, when its turn may have come', async () => {
  const { threadId, chat } = await open();
  await chat.current.send('queue', { text: 'echo next' });
  await waitFor(() => expect(chat.current.waiting).toHaveLength(1));
  holdToLine(client);
  const line = vi.spyOn(client, 'connectionState').mockReturnValue({ ...client.connectionState(), isWebSocketConnected: false });
  expect(await chat.current.remove(chat.current.waiting[0]!.id)).toContain('Check your connection');
  expect(chat.current.waiting).toHaveLength(1);
  line.mockRestore();
  expect(await client.query(queueApi.listForThread, { threadId })).toHaveLength(1);
});

it.each([
  ['had left', 1],
  ['had not left yet', 0],
])('shows a message at once, and takes it back when it %s', async (_, calls) => {
  const { threadId, chat } = await open();
  if (calls) service.backend.switches.setDelay(150);
  else vi.spyOn(client, 'connectionState').mockReturnValue({ ...client.connectionState(), isWebSocketConnected: false });
  const query = vi.spyOn(client, 'query');
  if (!calls) query.mockReturnValue(new Promise(() => {}));
  const mutation = vi.spyOn(client, 'mutation');
  const sent = chat.current.send('queue', { text: 'echo twelve!', attachments: [PICTURE] });
  await waitFor(() => expect(chat.current.waiting).toHaveLength(1));
  const [row] = chat.current.waiting;
  expect(row).toMatchObject({ content: 'echo twelve!', steer: false });
  expect(row?.attachments).toEqual([{ id: 'a', name: 'a.png', size: 3, type: 'image/png' }]);
  await waitFor(() => expect(mutation).toHaveBeenCalledTimes(calls));

  expect(await chat.current.remove(row!.id)).toBeNull();
  // The next message needn't wait until it has come back.
  expect(await sent).toBeNull();
  await waitFor(() => expect(chat.current.waiting).toEqual([]));
  await waitFor(() => expect(outbox.get()).toHaveLength(1 - calls));
  query.mockRestore();
  expect(await client.query(queueApi.listForThread, { threadId })).toEqual([]);
});

it('never sends what was taken back while a message before it was on its way', async () => {
  const { threadId, chat } = await open();
  service.backend.switches.setDelay(150);
  const mutation = vi.spyOn(client, 'mutation');
  const [first] = ['echo one', 'echo two'].map((text) => chat.current.send('queue', { text }));
  await waitFor(() => expect(chat.current.waiting).toHaveLength(2));
  await chat.current.remove(chat.current.waiting[1]!.id);
  await first;
  await waitFor(() => expect(outbox.get().filter((entry) => entry.threadId === threadId)).toEqual([]));
  expect(mutation.mock.calls.map(([, args]) => (args as { content?: string }).content)).toEqual(['echo one']);
  expect(await client.query(queueApi.listForThread, { threadId })).toHaveLength(1);
});

it('says so when a reply takes words up while they are being taken back', async () => {
  const { threadId, chat } = await open();
  client.watchQuery(api.messages.listForThread, { threadId }).onUpdate(() => {});
  await client.query(api.messages.listForThread, { threadId });
  await chat.current.send('steer', { text: 'shorter' });
  await waitFor(() => expect(chat.current.waiting).toHaveLength(1));
  const { mutation } = client;
  // The removal is under way for so long.
  vi.spyOn(client, 'mutation').mockImplementation(async (...call) => {
    service.backend.setPace(20);
    await vi.waitFor(() => expect(JSON.stringify(heldAnswer(client, api.messages.listForThread, { threadId }))).toContain('"steer"'));
    return mutation.apply(client, call);
  });
  expect(await chat.current.remove(chat.current.waiting[0]!.id)).toMatch(/taken up/);
});

it('hides what is being taken back as soon as the backend lists it, and nothing like it', () => {
  const listed = ['before', 'arrived'].map((id) => ({ id, content: 'go on', createdAt: 1, attachments: [], model: null, steer: false }));
  const entry = { id: 'e', kind: 'queue', threadId: 't', text: 'go on', attachments: [], madeAt: 1, path: null } as const;
  const shown = (of: readonly WaitingMessage[]) =>
    stillWanted(of, [{ ...entry, takenBack: true, beside: ['before'] }], 't').map(({ id }) => id);
  expect(shown(listed)).toEqual(['before']);
  expect(shown(listed.slice(0, 1))).toEqual(['before']);
  expect(stillWanted(listed, [entry], 't')).toBe(listed);
});

it.each([
  ['a temporary chat', 'no', 0],
  ['any other', 'yes', 1],
])('keeps what waits in %s: %s', async (_, __, count) => {
  const { chat } = await open({ incognito: count === 0 });
  client.watchQuery(api.threads.listForCurrentUser, {}).onUpdate(() => {});
  await client.query(api.threads.listForCurrentUser, {});
  vi.spyOn(client, 'connectionState').mockReturnValue({ ...client.connectionState(), isWebSocketConnected: false });
  void chat.current.send('queue', { text: 'Between us' });
  await waitFor(() => expect(chat.current.waiting).toHaveLength(1));
  expect(outbox.get().filter(({ text, path }) => text === 'Between us' && path !== null)).toHaveLength(count);
});

it('queues also where the backend lacks an option, and tells in words of other failures', async () => {
  const { chat } = await open();
  service.backend.switches.setLacks(['python']);
  expect(await chat.current.send('queue', { text: 'echo a' })).toBeNull();
  service.backend.switches.setTrap({ kind: 'fail', call: 'steering.steer', words: 'Thread not found' });
  const refusal = await chat.current.send('steer', { text: 'b' });
  expect(refusal).toBe('That thread is gone — someone deleted it already.');
});

it.each(['steer', 'queue'] as const)('hands words for a locked thread to the ordinary send, which seals them: %s', async (way) => {
  const { threadId, chat } = await open();
  keepValue('threads', 'ana', [{ id: threadId, title: '', createdAt: 1, updatedAt: 1, locked: true }]);
  const mutation = vi.spyOn(client, 'mutation');
  const said = vi.fn().mockResolvedValue(true);
  const end = setThreadHost({ say: said } as unknown as ThreadHost);
  expect(await chat.current.send(way, { text: 'secret' })).toBeNull();
  expect(said).toHaveBeenCalledWith(expect.objectContaining({ text: 'secret' }), threadId);
  underWay.set('a', { threadId, aborter: new AbortController(), over: Promise.resolve() });
  expect(await chat.current.send(way, { text: 'secret' })).toMatch(/locked/);
  underWay.clear();
  end();
  expect(mutation).not.toHaveBeenCalled();
});
