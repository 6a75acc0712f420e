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
import { loseLine } from '../../tests/lose-line';
import { say } from '../../tests/say';
import { settleLeftBehind } from './left-behind';
import { sendMessage } from './message-send';
import { endEntry, outbox, putInOutbox } from './outbox';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));

let isDeaf = false;
/** What it sends arrives, also while it hears nothing. */
class Line extends WebSocket {
  override emit(event: string | symbol, ...rest: unknown[]): boolean {
    return (isDeaf && event === 'message') || super.emit(event, ...rest);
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

type Row = { id: string };
const rowsOf = (threadId: string) =>
  (service.backend.query('messages:listForThread', { threadId }, { account: 'ana', origin: '' }).outcome as { value?: Row[] }).value ?? [];

const SEALED = `klk1.${'a'.repeat(16)}.${'b'.repeat(30)}`;
const LOCK = { version: 1, salt: 's', iterations: 1, passwordWrapped: 'p', recoveryWrapped: 'r' };

interface Sent {
  threadId: string;
  messageId: string;
}
/** What another device may do with a message before the phone that has sent it hears of it. */
const DEEDS: Record<string, (sent: Sent) => void> = {
  nothing: () => {},
  edit: ({ threadId, messageId }) => elsewhere('messages:updateUserMessage', { threadId, messageId, content: 'echo changed' }),
  rollback: ({ threadId }) => elsewhere('threads:rollbackToMessage', { threadId, messageId: rowsOf(threadId)[0]!.id }),
  delete: ({ threadId }) => elsewhere('threads:deleteThread', { threadId }),
  lock: ({ threadId }) =>
    elsewhere('lockedThreads:lockThread', { threadId, lock: LOCK, lockedTitle: SEALED, bodies: rowsOf(threadId).map(({ id }) => ({ messageId: id, content: SEALED })) }),
};

it.each([
  ['while the app stays open', false],
  ['over a closed app', true],
])('sends nothing twice whose answer was lost, whatever another device has made of it: %s', async (_, closes) => {
  const client = await openApp();
  const chats = await Promise.all(
    Object.keys(DEEDS).flatMap((deed) => [
      { deed, threadId: null },
      say(client, `echo ${deed}`).then(({ threadId }) => ({ deed, threadId })),
    ]),
  );
  await vi.waitFor(() => chats.forEach(({ threadId }) => threadId && expect(rowsOf(threadId)[1]).toMatchObject({ status: 'complete' })));

  const runs = vi.spyOn(service.backend, 'mutation');
  const ran = () => runs.mock.calls.filter(([path]) => path === 'messages:sendUserMessage');
  const send = (text: string, threadId: string | null) => {
    const entry = putInOutbox({ kind: 'message', threadId, text, attachments: [] }, { isKept: true });
    return sendMessage(client, async () => {}, { text }, { threadId, temporary: false, projectId: null, entry }).finally(() => endEntry(entry));
  };
  isDeaf = true;
  const sending = chats.map(({ deed, threadId }) => send(`echo ${deed} ${threadId ? 'again' : 'anew'}`, threadId));
  await vi.waitFor(() => expect(ran()).toHaveLength(chats.length));
  const turns = runs.mock.results.flatMap(({ value }) => (value.value?.userMessageId ? [value.value] : []));
  const back = await loseLine(service, client);
  const late = send('echo late', null);
  isDeaf = false;
  // The client repeats a call by itself at first.
  await new Promise((resolve) => setTimeout(resolve, closes ? 0 : 5500));
  chats.forEach(({ deed }, place) => {
    const { threadId, userMessageId: messageId } = turns[place];
    DEEDS[deed]!({ threadId, messageId });
  });

  if (closes) {
    void client.close();
    forgetUser();
    vi.spyOn(console, 'warn').mockReturnValueOnce();
    await back().catch(() => {});
    const returned: string[] = [];
    settleLeftBehind(await openApp(), 'ana', ({ text }) => void returned.push(text));
    await vi.waitFor(() => expect(returned).toEqual(['echo late']));
    await vi.waitFor(() => expect(outbox.get()).toEqual([]));
    expect(ran()).toHaveLength(chats.length);
    return;
  }
  await back();
  expect(await Promise.all(sending)).toEqual(turns);
  expect(await late).toMatchObject({ threadId: expect.any(String) });
  expect(ran()).toHaveLength(chats.length + 1);
  await client.close();
}, 30_000);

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
