import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { connectionOf, followConnection } from './line';
import { LATE_MS, tellWhenLate } from './tell-when-late';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('speaks of the connection once, and only when there is none', async () => {
  let isWebSocketConnected = true;
  const client = { connectionState: () => ({ isWebSocketConnected }) as never };
  const tell = vi.fn();
  void tellWhenLate(client, new Promise(() => {}), tell);
  await vi.advanceTimersByTimeAsync(LATE_MS * 3);
  expect(tell).not.toHaveBeenCalled();
  isWebSocketConnected = false;
  await vi.advanceTimersByTimeAsync(LATE_MS * 3);
  expect(tell).toHaveBeenCalledExactlyOnceWith(expect.stringContaining("couldn't reach Korvu"));
});

it('leaves a closed client alone', async () => {
  const connectionState = vi.fn(() => {
    throw new Error('Closed');
  });
  const tell = vi.fn();
  void tellWhenLate({ connectionState }, new Promise(() => {}), tell);
  await vi.advanceTimersByTimeAsync(LATE_MS * 3);
  expect(connectionState).toHaveBeenCalledOnce();
  expect(tell).not.toHaveBeenCalled();
});

it('believes a browser without a network more than a socket that looks open', async () => {
  const client = { connectionState: () => ({ isWebSocketConnected: true }) as never, subscribeToConnectionState: () => () => {} };
  const changed = vi.fn(() => connectionOf(client));
  const stop = followConnection(client, changed);
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  window.dispatchEvent(new Event('offline'));
  expect(changed).toHaveLastReturnedWith('lost');
  onLine.mockRestore();
  window.dispatchEvent(new Event('online'));
  expect(changed).toHaveLastReturnedWith('there');
  stop();
});
