import { ConvexReactClient } from 'convex/react';
import { makeFunctionReference } from 'convex/server';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { forgetUser } from '@/foundation/forget-user';

import { onePress, slowPresses } from './one-press';
import { noteMove } from './place';

vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

let isWebSocketConnected = true;
const client = { connectionState: () => ({ isWebSocketConnected }) as never };

beforeEach(() => {
  vi.useFakeTimers();
  isWebSocketConnected = true;
});
afterEach(() => {
  forgetUser();
  vi.useRealTimers();
});

/** A call that the test answers. */
function callOf<T>() {
  let answer = (_: T) => {};
  const call = vi.fn(() => new Promise<T>((resolve) => (answer = resolve)));
  return { call, answer: (value: T) => answer(value) };
}

const cut = new Error('Connection lost while action was in flight');
const DROPPED = 'The connection dropped. Check whether that went through.';

it('lets a second press join the first, and only until that has ended', async () => {
  const { call, answer } = callOf<string>();
  const presses = [1, 2].map(() => onePress(client, { name: 'branch a' }, call));
  const other = onePress(client, { name: 'branch b' }, async () => 'other');
  answer('done');
  expect(await Promise.all([...presses, other])).toEqual(['done', 'done', 'other']);
  expect(call).toHaveBeenCalledOnce();
  void onePress(client, { name: 'branch a' }, call);
  expect(call).toHaveBeenCalledTimes(2);
});

it('knows whether the person is still where they pressed last', async () => {
  const { call, answer } = callOf<void>();
  const press = () => onePress(client, { name: 'branch' }, async (isHere) => (await call(), isHere()));
  const first = press();
  noteMove();
  answer();
  expect(await first).toBe(false);

  const second = press();
  noteMove();
  void press();
  answer();
  expect(await second).toBe(true);
});

it('waits no longer once its client has closed', () => {
  const leaving = { ...client };
  void onePress(leaving, { name: 'delete a', now: true }, () => new Promise(() => {}));
  leaving.connectionState = () => {
    throw new Error('ConvexReactClient has already been closed.');
  };
  vi.advanceTimersByTime(1000);
  expect(vi.getTimerCount()).toBe(0);
});

it('says within a second that it waits, and stops saying so', async () => {
  const said = () => slowPresses.get().map(({ words }) => words);
  const { call, answer } = callOf<void>();
  const press = onePress(client, { name: 'branch', says: 'Branching off…' }, call);
  await vi.advanceTimersByTimeAsync(999);
  expect(said()).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(said()).toEqual(['Branching off…']);
  answer();
  await press;
  expect(said()).toEqual([]);
});

it('never hands over what must not wait for a connection, whatever becomes of the clock', async () => {
  isWebSocketConnected = false;
  const deletion = vi.fn(async () => 'gone');
  const refused = expect(onePress(client, { name: 'delete', now: true }, deletion)).rejects.toThrow('Offline');
  vi.setSystemTime(Date.now() - 3_600_000);
  await vi.advanceTimersByTimeAsync(4000);
  await refused;
  expect(deletion).not.toHaveBeenCalled();

  // An app that was just opened connects in that time.
  const press = onePress(client, { name: 'delete', now: true }, deletion);
  await vi.advanceTimersByTimeAsync(300);
  isWebSocketConnected = true;
  await vi.advanceTimersByTimeAsync(300);
  expect(await press).toBe('gone');
});

it('does nothing late that was pressed just before the phone fell asleep', async () => {
  isWebSocketConnected = false;
  const deletion = vi.fn(async () => 'gone');
  const refused = expect(onePress(client, { name: 'delete', now: true }, deletion)).rejects.toThrow('Offline');
  // Nothing else goes on meanwhile.
  vi.setSystemTime(Date.now() + 3_600_000);
  await vi.advanceTimersByTimeAsync(300);
  isWebSocketConnected = true;
  await vi.advanceTimersByTimeAsync(300);
  await refused;
  expect(deletion).not.toHaveBeenCalled();
});

it('sends nothing over a later connection that lost its own just before the phone fell asleep', async () => {
  const lines: Line[] = [];
  const sent: string[] = [];
  class Line {
    onopen = () => {};
    onclose = (_: object) => {};
    constructor() {
      lines.push(this);
      setTimeout(() => this.onopen(), 150);
    }
    send = (words: string) => void sent.push(words);
    close() {}
  }
  const real = new ConvexReactClient('https://backend.convex.cloud', { webSocketConstructor: Line as never, logger: false });
  const deletion = () => real.mutation(makeFunctionReference<'mutation'>('threads:delete'), {});
  const told = expect(onePress(real, { name: 'delete', now: true }, deletion)).rejects.toThrow(DROPPED);
  await vi.advanceTimersByTimeAsync(500);
  lines[0]!.onclose({ code: 1006, reason: '' });
  await vi.advanceTimersByTimeAsync(0);
  vi.setSystemTime(Date.now() + 3_600_000);
  await vi.advanceTimersByTimeAsync(3000);
  await told;
  expect([lines.length, sent.filter((words) => words.includes('threads:delete')).length]).toEqual([2, 1]);
  void real.close();
});

it('tells the truth of a connection that breaks on the way, and opens nothing afterwards', async () => {
  const { call, answer } = callOf<void>();
  let opened: boolean | undefined;
  const press = onePress(client, { name: 'roll back', now: true }, async (isHere) => {
    await call();
    opened = isHere();
  });
  const told = expect(press).rejects.toThrow(DROPPED);
  isWebSocketConnected = false;
  await vi.advanceTimersByTimeAsync(10_000);
  await told;
  answer();
  await vi.advanceTimersByTimeAsync(0);
  expect(opened).toBe(false);
});

it.each([
  ['was done', async () => 'installed', 'installed'],
  ['can’t be seen', async () => undefined, DROPPED],
  ['can’t be asked for', async () => Promise.reject(new Error('x')), DROPPED],
])('looks before it tells of a failure: what %s', async (_, look, expected) => {
  const press = onePress<string>(client, { name: 'install', now: true, look }, () => Promise.reject(cut));
  expect(await press.catch((error: Error) => error.message)).toBe(expected);
});
