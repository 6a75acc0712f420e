import { ConvexReactClient } from 'convex/react';
import type { JSONValue } from 'convex/values';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { WebSocket } from 'ws';

import { api } from '@/foundation/backend/api';
import { holdToLine, upToDate } from '@/foundation/backend/line';
import { forgetUser } from '@/foundation/forget-user';
import { lockThread } from '@/locked/lock-thread';

import { makeToken, startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { lockElsewhere } from '../../tests/lock-elsewhere';
import { loseLine } from '../../tests/lose-line';
import { say } from '../../tests/say';
import { settleLeftBehind } from './left-behind';
import { editMessage } from './message-edit';
import { sendMessage } from './message-send';
import { endEntry, outbox, putInOutbox } from './outbox';
import { LockedThreadError } from './plain-calls';
import { sendWhileReplying } from './while-replying';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));

let isDeaf = false;
/** What it sends arrives, also while it hears of no call that it is done. */
class Line extends WebSocket {
  override emit(event: string | symbol, ...rest: unknown[]): boolean {
    return (isDeaf && event === 'message' && String(rest[0]).includes('"MutationResponse"')) || super.emit(event, ...rest);
  }
}

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeEach(async () => {
  service = await startTestBackend(functions);
  service.backend.setPace(50);
});
afterEach(async () => {
  forgetUser();
  localStorage.clear();
  await service.close();
});

async function openApp() {
  const client = holdToLine(
    new ConvexReactClient(service.url, { webSocketConstructor: Line as never, unsavedChangesWarning: false, logger: false }),
  );
  client.setAuth(async () => makeToken('ana'));
  client.watchQuery(api.threads.listForCurrentUser, {}).onUpdate(() => {});
  await upToDate(client);
  return client;
}

const elsewhere = (path: string, args: Record<string, JSONValue>) =>
  expect(service.backend.mutation(path, args, { account: 'ana', origin: '' }), path).toMatchObject({ success: true });

type Row = { id: string; role: string; content: string; status?: string };
const ask = (name: string, args: Record<string, JSONValue>) =>
  (service.backend.query(name, args, { account: 'ana', origin: '' }).outcome as { value?: unknown }).value ?? [];
const rowsOf = (threadId: string) => ask('messages:listForThread', { threadId }) as Row[];
const waitingIn = (threadId: string) => ask('messageQueue:listForThread', { threadId }) as Row[];
/** All that the person has said, by thread. */
const said = () =>
  (ask('threads:listForCurrentUser', {}) as Row[])
    .map(({ id }) => [...rowsOf(id).filter(({ role }) => role === 'user'), ...waitingIn(id)].map(({ content }) => content))
    .sort();

interface Sent {
  threadId: string;
  /** The message that was sent or changed. */
  messageId: string;
}
/** What another device may do with a message before the phone that has sent it hears of it. */
const DEEDS: Record<string, (sent: Sent) => void> = {
  nothing: () => {},
  edit: ({ threadId, messageId }) => elsewhere('messages:updateUserMessage', { threadId, messageId, content: 'echo changed' }),
  rollback: ({ threadId }) => elsewhere('threads:rollbackToMessage', { threadId, messageId: rowsOf(threadId)[0]!.id }),
  delete: ({ threadId }) => elsewhere('threads:deleteThread', { threadId }),
  lock: ({ threadId }) => lockElsewhere(service.backend, threadId),
};

type Client = Awaited<ReturnType<typeof openApp>>;
interface Chat {
  /** Null for one that has no thread yet. */
  threadId: string | null;
  text: string;
}
const send = (client: Client, { threadId, text }: Chat) => {
  const entry = putInOutbox({ kind: 'message', threadId, text, attachments: [] }, { isKept: true });
  return sendMessage(client, async () => {}, { text }, { threadId, temporary: false, projectId: null, entry }).finally(() => endEntry(entry));
};
const edit = (client: Client, { threadId, text }: Chat) => editMessage(client, { threadId: threadId!, messageId: rowsOf(threadId!)[0]!.id, content: text, over: rowsOf(threadId!)[0]!.content });
const enqueue = (client: Client, { threadId, text }: Chat) => sendWhileReplying(client, threadId, 'queue', { text });
const steer = (client: Client, { threadId, text }: Chat) => sendWhileReplying(client, threadId, 'steer', { text });

type Leave = (client: Client, chat: Chat) => Promise<unknown>;
/** How words leave, and into what. */
const RESTING: [leave: Leave, deeds: string[], isNew?: true][] = [
  [send, Object.keys(DEEDS), true],
  [send, Object.keys(DEEDS)],
  [edit, Object.keys(DEEDS)],
];
DEEDS['take back'] = ({ threadId }) => elsewhere('messageQueue:remove', { queuedId: waitingIn(threadId)[0]!.id });
const WRITING: typeof RESTING = [enqueue, steer].map((leave) => [leave, ['nothing', 'take back', 'delete']]);

it.each([
  ['in chats at rest, while the app stays open', { ways: RESTING, isWriting: false, closes: false }],
  ['in chats at rest, over a closed app', { ways: RESTING, isWriting: false, closes: true }],
  ['under a reply, while the app stays open', { ways: WRITING, isWriting: true, closes: false }],
  ['under a reply, over a closed app', { ways: WRITING, isWriting: true, closes: true }],
])('leaves all words whose answer was lost as another device has left them, %s', async (_, { ways, isWriting, closes }) => {
  const client = await openApp();
  const begin = async (text: string) => (await say(client, text)).threadId;
  const chats = await Promise.all(
    ways.flatMap(([leave, deeds, isNew], way) =>
      deeds.map(async (deed) => ({ leave, deed, text: `echo again ${way} ${deed}`, threadId: isNew ? null : await begin(isWriting ? 'show long' : 'echo one') })),
    ),
  );
  if (isWriting) service.backend.setPace(0);
  else await vi.waitFor(() => chats.forEach(({ threadId }) => threadId && expect(rowsOf(threadId)[1]).toMatchObject({ status: 'complete' })));

  const runs = vi.spyOn(service.backend, 'mutation');
  /** What has taken these words. */
  const taken = (text: string) =>
    runs.mock.calls.flatMap(([, args], at) => ((args as { content?: string }).content === text ? [{ ...(args as unknown as Sent), ...runs.mock.results[at]!.value.value }] : []));
  isDeaf = true;
  const leaving = chats.map((chat) => chat.leave(client, chat));
  await vi.waitFor(() => chats.forEach(({ text }) => expect(taken(text)).toHaveLength(1)), 5000);
  const back = await loseLine(service, client);
  const late = send(client, { threadId: null, text: 'echo late' });
  isDeaf = false;
  await new Promise((resolve) => setTimeout(resolve, 500));
  for (const { deed, text } of chats) {
    const [{ threadId, messageId, userMessageId = messageId }] = taken(text) as [Sent & { userMessageId?: string }];
    DEEDS[deed]!({ threadId, messageId: userMessageId });
  }
  const left = said();

  // Some threads are gone by now.
  vi.spyOn(console, 'warn').mockReturnValue();
  if (closes) {
    void client.close();
    forgetUser();
    await back().catch(() => {});
    const returned: string[] = [];
    settleLeftBehind(await openApp(), 'ana', ({ text }) => void returned.push(text));
    await vi.waitFor(() => expect(returned).toContain('echo late'), 5000);
    await vi.waitFor(() => expect(outbox.get()).toEqual([]), 5000);
    expect([returned, said()]).toEqual([['echo late'], left]);
  } else {
    await back();
    await Promise.all(leaving);
    expect(await late).toMatchObject({ threadId: expect.any(String) });
    expect(said()).toEqual([...left, ['echo late']].sort());
    await client.close();
  }
  chats.forEach(({ text }) => expect(taken(text), text).toHaveLength(1));
  expect(JSON.stringify({ ...localStorage })).not.toContain('again');
}, 30_000);

it('takes no locked question for an answered one, and sends its answer nowhere in the clear', async () => {
  const client = await openApp();
  const { threadId, assistantId } = await say(client, 'show question');
  await vi.waitFor(() => expect(rowsOf(threadId)[1]).toMatchObject({ status: 'complete' }), 5000);
  const back = await loseLine(service, client);
  const answers = [{ id: 'guests', selected: ['Two'] }];
  const entry = putInOutbox({ kind: 'answers', threadId, text: 'Two', attachments: [], messageId: assistantId, answers }, { isKept: true });
  const sending = sendMessage(client, async () => {}, { text: 'Two' }, { threadId, temporary: false, projectId: null, entry }).finally(() => endEntry(entry));
  lockElsewhere(service.backend, threadId);
  const refused = expect(sending).rejects.toBeInstanceOf(LockedThreadError);
  await back();
  await refused;
  expect(rowsOf(threadId)).toHaveLength(2);
  await client.close();
});

it('shows the recovery key of a lock whose answer was lost, as soon as there is a line', async () => {
  const client = await openApp();
  const { threadId: id } = await say(client, 'echo hello');
  await vi.waitFor(() => expect(rowsOf(id)[1]).toMatchObject({ status: 'complete' }));
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  service.backend.switches.setTrap({ kind: 'cut', call: 'lockedThreads.lockThread', when: 'after' });
  const locking = lockThread(client, { id, title: '' }, 'long enough', {});
  await vi.waitFor(() => expect(client.connectionState().isWebSocketConnected).toBe(false), 10_000);
  await new Promise((resolve) => setTimeout(resolve, 5500));
  refuse.mockRestore();
  window.dispatchEvent(new Event('online'));
  expect(await locking).toMatch(/^[0-9A-Z]{40}$/);
  await client.close();
}, 30_000);
