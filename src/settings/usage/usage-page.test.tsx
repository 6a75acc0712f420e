import { act, cleanup, render } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import UsagePage from './usage-page';

const answers = vi.hoisted((): Record<string, unknown> => ({}));
vi.mock('@/foundation/backend/live-query', async () => {
  const { getFunctionName } = await import('convex/server');
  const answerTo = (query: never) => answers[getFunctionName(query)];
  return { useLiveQuery: answerTo, useOpenQuery: answerTo };
});
vi.mock('convex/react', () => ({ useConvex: () => null }));
vi.mock('expo-router', () => ({ useFocusEffect: () => {} }));
vi.mock('@/models/catalog', () => ({ useCatalog: () => ({ models: [] }), isCatalogKey: () => false }));

const MINUTE = 60_000;
const NOW = new Date(2026, 2, 12, 12).getTime();
const request = (id: string, createdAt: number) => ({ id, createdAt, model: 'Fast', usageCost: 0.1, inputTokens: 700, outputTokens: 0 });
const page = () => (
  <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
    <UsagePage />
  </SafeAreaInsetsContext>
);
const pass = (ms: number) => act(async () => void (await vi.advanceTimersByTimeAsync(ms)));
const words = () => document.body.textContent;

beforeEach(() => {
  vi.useFakeTimers({ now: NOW });
  const tolviMessages = { remaining: 12, included: 20, used: 8, nextResetAt: NOW + 60 * MINUTE, interval: 'day' };
  answers['billing:get'] = { status: 'ready', syncedAt: 1, isPaid: false, extraUsage: { included: 0, used: 0, balance: 0 }, tolviMessages };
  answers['messages:recentUsage'] = [request('a', NOW - MINUTE)];
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it('goes with the time while it is open', async () => {
  const { rerender } = render(page());
  expect(words()).toContain('Resets in 1h');
  expect(words()).toContain('700 tokens');
  await pass(20 * MINUTE);
  await pass(2 * MINUTE);
  expect(words()).toMatch(/Resets in 3\dm/);
  answers['messages:recentUsage'] = [request('b', Date.now()), request('a', NOW - MINUTE)];
  rerender(page());
  await pass(100);
  expect(words()).toContain('1.4K tokens');
});
