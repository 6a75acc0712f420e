/*
 * Tests wake() against a fake socket and fake tokens, with timers that the tests move. asleep()
 * builds both and gives the test two levers: `change` reports a change of the connection, and
 * `endRefresh` completes the token refresh. What counts is how often reconnectNow and resume are
 * called.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { wake } from './wake';

/** A connection whose every attempt fails at once, and a token whose refresh the test ends. */
function asleep({ state = 'ready', stale = false, canPause = true } = {}) {
  let changed = () => {};
  const socket = {
    state: vi.fn(() => state),
    reconnectNow: vi.fn(),
    pause: vi.fn(() => canPause),
    resume: vi.fn(),
    watch: (listener: () => void) => {
      changed = listener;
      // Unwatching swaps the listener for an empty one, so a later change() reaches nobody.
      return () => {
        changed = () => {};
      };
    },
  };
  let refreshed = () => {};
  const tokens = {
    share: vi.fn(),
    isStale: () => stale,
    refresh: vi.fn(() => new Promise<void>((resolve) => (refreshed = resolve))),
  };
  // Both levers are wrapped in functions because `changed` and `refreshed` are reassigned later;
  // passing them directly would hand out the empty first ones.
  return { socket, tokens, change: () => changed(), endRefresh: () => refreshed() };
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('reconnects at once, three times at most', () => {
  const { socket, tokens, change } = asleep({ state: 'disconnected' });
  wake(socket, tokens);
  expect(socket.reconnectNow).toHaveBeenCalledTimes(1);
  // The state never leaves 'disconnected', so the first call and these ten changes ask eleven
  // times, and three get through.
  for (let i = 0; i < 10; i += 1) change();
  expect(socket.reconnectNow).toHaveBeenCalledTimes(3);
});

it('stops helping after eight seconds', () => {
  const { socket, tokens, change } = asleep();
  wake(socket, tokens);
  vi.advanceTimersByTime(8000);
  socket.state.mockReturnValue('disconnected');
  change();
  expect(socket.reconnectNow).not.toHaveBeenCalled();
});

// Each row names what ends the hold, does it, and says how long that takes: only the second row
// waits for the time limit.
it.each([
  ['the fresh token', ({ endRefresh }: ReturnType<typeof asleep>) => endRefresh(), 0],
  ['four seconds', () => {}, 4000],
  ['the stop', (_: unknown, stop: () => void) => stop(), 0],
])('holds the connection for a fresh token until %s, and lets it go once', async (_, end, after) => {
  const world = asleep({ stale: true });
  const stop = wake(world.socket, world.tokens);
  await vi.advanceTimersByTimeAsync(3999);
  expect(world.socket.resume).not.toHaveBeenCalled();

  end(world, stop);
  // For the row with 4000 this adds the last millisecond to the 3999; for the others it advances
  // by 0, which lets the refresh's promise and its zero timeout run.
  await vi.advanceTimersByTimeAsync(after && 1);
  expect(world.socket.resume).toHaveBeenCalledTimes(1);

  // The two other ways to release come afterwards and must find nothing left to release.
  world.endRefresh();
  stop();
  await vi.runAllTimersAsync();
  expect(world.socket.resume).toHaveBeenCalledTimes(1);
});

it('leaves a connection alone that somebody else holds, and refreshes the token all the same', async () => {
  const { socket, tokens, endRefresh } = asleep({ stale: true, canPause: false });
  const stop = wake(socket, tokens);
  expect(tokens.refresh).toHaveBeenCalled();
  endRefresh();
  await vi.runAllTimersAsync();
  stop();
  expect(socket.resume).not.toHaveBeenCalled();
});

it('does nothing more once stopped', () => {
  const { socket, tokens, change } = asleep();
  const listener = vi.spyOn(socket, 'watch');
  const stop = wake(socket, tokens);
  stop();
  socket.state.mockReturnValue('disconnected');
  change();
  // Calls the listener directly, past the unwatching, so that wake's own `stopped` check is tested
  // too.
  listener.mock.calls[0]![0]();
  expect(socket.reconnectNow).not.toHaveBeenCalled();
});

it('survives a client whose members fail', async () => {
  const { socket, tokens, endRefresh } = asleep({ state: 'disconnected', stale: true });
  const broken = () => {
    throw new Error('renamed');
  };
  socket.reconnectNow.mockImplementation(broken);
  socket.resume.mockImplementation(broken);
  const stop = wake(socket, tokens);
  endRefresh();
  await vi.runAllTimersAsync();
  expect(stop).not.toThrow();
  // The hold is marked as over before resume is called, so a resume that throws is not tried again
  // by the stop.
  expect(socket.resume).toHaveBeenCalledTimes(1);
});
