/*
 * Runs the socket handle against a real ConvexReactClient, with only the WebSocket beneath it
 * replaced. The client builds each connection through FakeSocket, which lists itself and keeps the
 * parsed messages, and the tests open or drop a connection by calling its handlers. Fake timers
 * are in place before the client exists, so a reconnect can't come from time passing by itself.
 */
import { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { api } from '@/foundation/backend/api';

import { socketOf } from './socket-handle';

/** The far end of the real client's connections: what it sent, and what opens and drops them. */
class FakeSocket {
  static all: FakeSocket[] = [];
  sent: { type: string; baseVersion?: number; newVersion?: number; modifications?: { udfPath: string }[] }[] = [];
  onopen?: () => void;
  onclose?: (event: { code: number; reason: string }) => void;
  constructor() {
    FakeSocket.all.push(this);
  }
  send(message: string) {
    this.sent.push(JSON.parse(message));
  }
  close() {}
}

let client: ConvexReactClient;
/**
 * The newest socket, looked up at each call: a reconnect constructs another one, so a reference
 * kept from before would be the dropped one.
 */
const connection = () => FakeSocket.all.at(-1)!;

beforeEach(() => {
  vi.useFakeTimers();
  FakeSocket.all = [];
  client = new ConvexReactClient('http://127.0.0.1:1', {
    webSocketConstructor: FakeSocket as unknown as typeof WebSocket,
    unsavedChangesWarning: false,
    logger: false,
  });
});
afterEach(() => {
  vi.useRealTimers();
  void client.close();
});

it('reconnects the real client without its delay, and hears of its changes', async () => {
  const socket = socketOf(client)!;
  const changed = vi.fn();
  const unwatch = socket.watch(changed);
  connection().onopen!();
  connection().onclose!({ code: 1006, reason: '' });
  await Promise.resolve();
  expect(changed).toHaveBeenCalled();
  expect(socket.state()).toBe('disconnected');

  socket.reconnectNow();
  // No fake time has passed, so the second socket can only come from the immediate reconnect.
  expect(FakeSocket.all).toHaveLength(2);
  expect(socket.state()).toBe('connecting');
  unwatch();
});

it('loses no query that is subscribed while the connection is held', () => {
  const socket = socketOf(client)!;
  const follow = (threadId: string) => client.watchQuery(api.messages.listForThread, { threadId }).onUpdate(() => {});
  follow('before');
  connection().onopen!();

  expect(socket.pause()).toBe(true);
  // By now the socket's paused mark is no longer "no", so the second caller learns that the pause
  // isn't its own to end.
  expect(socket.pause()).toBe(false);
  const messages = connection().sent.length;
  follow('while');
  expect(connection().sent).toHaveLength(messages);

  socket.resume();
  follow('after');
  const changes = connection().sent.filter((message) => message.type === 'ModifyQuerySet');
  // The versions must form an unbroken chain: "before" goes from 0 to 1 when the socket opens,
  // "while" from 1 to 2 on resume, and "after" from 2 to 3.
  expect(changes.map(({ baseVersion, newVersion }) => [baseVersion, newVersion])).toEqual([
    [0, 1],
    [1, 2],
    [2, 3],
  ]);
  expect(changes.flatMap((change) => change.modifications).map((query) => query?.udfPath)).toEqual(
    Array(3).fill('messages:listForThread'),
  );
});

it('gives no handle for a client that hides its connection', async () => {
  // An empty object has no `sync`, so looking into it throws, and connectionOf turns that into
  // undefined.
  expect(socketOf({} as ConvexReactClient)).toBeUndefined();
  await client.close();
  expect(socketOf(client)).toBeUndefined();
});
