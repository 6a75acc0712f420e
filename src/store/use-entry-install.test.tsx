import { act, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import type { AppEntry } from './entries';
import { LostLine } from '@/foundation/backend/line';
import { WAITS_MS } from './use-briefly';
import { useEntryInstall } from './use-entry-install';

const client = vi.hoisted(() => ({ action: vi.fn(), query: vi.fn(), connectionState: () => ({ isWebSocketConnected: true }) }));
vi.mock('convex/react', () => ({ useConvex: () => client }));
vi.mock('@/billing/use-billing', () => ({ usePaidPlan: () => true }));

const APP: AppEntry = {
  kind: 'app',
  id: 'app:anvil',
  listingId: 'anvil',
  name: 'Anvil',
  description: '',
  author: null,
  verified: false,
  category: '',
  logoUrl: null,
  installed: false,
  auth: 'key',
  hosted: false,
  fields: [],
  instructions: null,
  installedId: null,
  unfinished: false,
  multiAccount: true,
  accountCount: 0,
};
const SECRETS = [{ key: 'API_KEY', value: 'sesame' }];

const open = (app: AppEntry) => {
  const hook = renderHook(({ entry }) => useEntryInstall(entry), { initialProps: { entry: app } });
  return { now: () => hook.result.current, change: (fields: Partial<AppEntry>) => hook.rerender({ entry: { ...app, ...fields } }) };
};
const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  vi.useFakeTimers();
  client.action.mockReset().mockResolvedValue({ serverId: 's' });
});
afterEach(() => void vi.useRealTimers());

it('is busy until the app shows as installed, and no longer than that may take', async () => {
  const page = open(APP);
  act(() => page.now().install(SECRETS));
  act(() => page.now().install(SECRETS));
  expect(client.action).toHaveBeenCalledTimes(1);
  await pass(WAITS_MS - 1);
  expect(page.now().busy).toBe(true);
  await pass(1);
  expect(page.now()).toMatchObject({ busy: false, error: "Couldn't connect. Check what you entered." });

  act(() => page.now().install(SECRETS));
  expect(page.now().error).toBeNull();
  await pass(1);
  page.change({ installed: true });
  expect(page.now()).toMatchObject({ busy: false, standing: 'installed' });
});

it('adds another account until one more is there, and no longer than that may take', async () => {
  const page = open({ ...APP, installed: true, accountCount: 1 });
  act(() => page.now().addAccount(SECRETS));
  await pass(1);
  expect(page.now().adding).toBe(true);
  page.change({ accountCount: 2 });
  expect(page.now().adding).toBe(false);

  act(() => page.now().addAccount(SECRETS));
  await pass(1);
  expect(page.now().adding).toBe(true);
  await pass(WAITS_MS);
  expect(page.now().adding).toBe(false);
});

it('tells a refusal for want of a plan from other failures', async () => {
  const page = open(APP);
  client.action.mockRejectedValueOnce(new Error('The key is worn out.'));
  act(() => page.now().install(SECRETS));
  await pass(1);
  expect(page.now()).toMatchObject({ standing: 'open', error: 'The key is worn out.', busy: false });
  client.action.mockRejectedValueOnce(new Error('Integrations are a paid feature.'));
  act(() => page.now().install(SECRETS));
  await pass(1);
  expect(page.now()).toMatchObject({ standing: 'needs-plan', error: null });
});

it('looks into the store before it says that nothing was installed', async () => {
  const page = open({ ...APP, auth: 'none' });
  const cut = new LostLine(true);
  const row = { id: 'anvil', name: 'Anvil' };
  client.query.mockResolvedValue([{ ...row, installedServerId: 's' }]);
  client.action.mockRejectedValueOnce(cut);
  act(() => page.now().install());
  await pass(1);
  expect(page.now().error).toBeNull();

  await pass(WAITS_MS);
  client.query.mockResolvedValue([row]);
  client.action.mockRejectedValueOnce(cut);
  act(() => page.now().install());
  await pass(1);
  expect(page.now().error).toBe('The connection dropped. Check whether that went through.');
});
