import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { holdToLine, LostLine } from '@/foundation/backend/line';
import { forgetUser } from '@/foundation/forget-user';

import { onePress, slowPresses, WAITING } from './one-press';
import { noteMove } from './place';

vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

let isWebSocketConnected = true;
const calls = { query: vi.fn(), mutation: vi.fn(), action: vi.fn() };
holdToLine({ ...calls, connectionState: () => ({ isWebSocketConnected }), subscribeToConnectionState: () => () => {} } as never);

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

const cut = new LostLine(true);
const DROPPED = cut.message;

it('lets a second press join the first, and only until that has ended', async () => {
  const { call, answer } = callOf<string>();
  const presses = [1, 2].map(() => onePress({ name: 'branch a' }, call));
  const other = onePress({ name: 'branch b' }, async () => 'other');
  answer('done');
  expect(await Promise.all([...presses, other])).toEqual(['done', 'done', 'other']);
  expect(call).toHaveBeenCalledOnce();
  void onePress({ name: 'branch a' }, call);
  expect(call).toHaveBeenCalledTimes(2);
});

it('knows whether the person is still where they pressed last', async () => {
  const { call, answer } = callOf<void>();
  const press = () => onePress({ name: 'branch' }, async (isHere) => (await call(), isHere()));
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

it('says within a second that it waits, and stops saying so', async () => {
  const said = () => slowPresses.get().map(({ words }) => words);
  const { call, answer } = callOf<void>();
  const press = onePress({ name: 'branch', says: 'Branching off…' }, call);
  await vi.advanceTimersByTimeAsync(999);
  expect(said()).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(said()).toEqual(['Branching off…']);
  answer();
  await press;
  expect(said()).toEqual([]);
});

it('says that it waits for a connection where there is none', async () => {
  isWebSocketConnected = false;
  const { call, answer } = callOf<void>();
  const press = onePress({ name: 'delete' }, call);
  await vi.advanceTimersByTimeAsync(1000);
  expect(slowPresses.get()).toEqual([{ words: WAITING }]);
  answer();
  await press;
});

it.each([
  ['was done', async () => 'installed', 'installed'],
  ['can’t be seen', async () => undefined, DROPPED],
  ['can’t be asked for', async () => Promise.reject(new Error('x')), DROPPED],
])('looks before it tells of a failure: what %s', async (_, look, expected) => {
  const press = onePress<string>({ name: 'install', look }, () => Promise.reject(cut));
  expect(await press.catch((error: Error) => error.message)).toBe(expected);
});
