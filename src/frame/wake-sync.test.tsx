/*
 * Plays app-state changes by hand and checks how often WakeSync reconnects and how long
 * backJustNow stays up. Each test mounts the component with a stub client, and the spied subscribe
 * hands the component's listener to `turn`, so calling `turn` acts as the platform. Fake timers
 * let the eight seconds pass at once.
 */
import { render } from '@testing-library/react';
import { ConvexProvider, type ConvexReactClient } from 'convex/react';
import type { AppStateStatus } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { backJustNow } from '@/app-state/back-just-now';
import { appState } from '@/platform/app-state';

import { WakeSync } from './wake-sync';

let turn: (state: AppStateStatus) => void;
let reconnects: number;

function mount() {
  const client = {
    sync: {
      webSocketManager: {
        // Stays disconnected for good, so every wake finds something to reconnect and shows up in
        // the count.
        socketState: () => 'disconnected',
        tryReconnectImmediately: () => {
          reconnects += 1;
        },
      },
    },
    subscribeToConnectionState: () => () => {},
  } as unknown as ConvexReactClient;
  return render(
    <ConvexProvider client={client}>
      <WakeSync />
    </ConvexProvider>,
  );
}

beforeEach(() => {
  vi.useFakeTimers();
  reconnects = 0;
  vi.spyOn(appState, 'subscribe').mockImplementation((listener) => {
    // The spy has to be in place before mount(), because the component subscribes in its effect.
    turn = listener;
    return () => {};
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('wakes on the return from the background, and only then', () => {
  mount();
  turn('inactive');
  turn('active');
  expect([reconnects, backJustNow.get()]).toEqual([0, false]);

  turn('background');
  turn('inactive');
  turn('active');
  expect([reconnects, backJustNow.get()]).toEqual([1, true]);
  turn('active');
  expect(reconnects).toBe(1);
});

it('keeps the flag up for eight seconds from the latest return', () => {
  const { unmount } = mount();
  const comeBack = () => {
    turn('background');
    turn('active');
  };
  comeBack();
  // The second return comes at 7000, so the first timer would have lowered the flag at 8000, only
  // 1000 into the second stretch. The flag still up 7999 after the second return shows that the
  // old timer was cleared.
  vi.advanceTimersByTime(7000);
  comeBack();
  vi.advanceTimersByTime(7999);
  expect(backJustNow.get()).toBe(true);
  vi.advanceTimersByTime(1);
  expect(backJustNow.get()).toBe(false);

  comeBack();
  unmount();
  expect(backJustNow.get()).toBe(false);
});
