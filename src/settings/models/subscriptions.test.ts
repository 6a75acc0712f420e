import { renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';

import type { SubscriptionRecord } from './subscription-record';
import { standingOf } from './subscription-standing';
import { useRechecks } from './use-rechecks';

const { action } = vi.hoisted(() => ({ action: vi.fn((..._call: unknown[]) => Promise.resolve()) }));
vi.mock('convex/react', async (load) => ({ ...(await load<object>()), useConvex: () => ({ action }) }));
vi.mock('@clerk/expo', () => ({ getClerkInstance: () => undefined }));

const HOUR = 3_600_000;
const plan = (fields: Partial<SubscriptionRecord>): SubscriptionRecord => ({
  provider: 'a',
  name: 'A',
  tool: 'A',
  maker: 'A',
  state: 'ready',
  connect: 'code',
  modelCount: 1,
  ...fields,
});

it('tries each old subscription once, also when its new check looks old to this clock', () => {
  const at = (hours: number) => [
    plan({ provider: 'old', checkedAt: Date.now() - hours * HOUR }),
    plan({ provider: 'never' }),
    plan({ provider: 'fresh', checkedAt: Date.now() - 5 * HOUR }),
    plan({ provider: 'gone', state: 'expired' }),
  ];
  const { rerender } = renderHook(({ records }) => useRechecks(records), { initialProps: { records: at(9) } });
  rerender({ records: at(7) });
  expect(action.mock.calls.map(([, args]) => args)).toEqual([{ provider: 'old' }, { provider: 'never' }]);
});

it.each<[string, Partial<SubscriptionRecord>]>([
  ['Through Mac', { device: { id: 'm', name: 'Mac' } }],
  ['Signed out', { device: { id: 'm', name: 'Mac' }, state: 'expired' }],
  ['Plus plan', { plan: 'Plus' }],
  ['Signing in', { state: 'expired', login: { status: 'waiting', answered: false } }],
  ['Expired', { state: 'expired', login: { status: 'failed', answered: false } }],
  ['Not added', { state: 'none', connect: 'key' }],
])('says "%s"', (words, fields) => expect(standingOf(plan(fields))).toBe(words));
