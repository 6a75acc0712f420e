/*
 * Runs the billing hooks against a test backend whose answers each case sets, and checks what they
 * say before and after the first answer. Refreshing the record fails in every case, so a record
 * that stays unknown must end as unavailable.
 */
import { cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, it } from 'vitest';

import { forgetKeptValues } from '@/foundation/kept-values';

import { action, functionsOf, openQuery, query } from '../../service/backend/functions';
import { startTestBackend } from '../../service/backend/testing';
import { withBackend } from '../../tests/backend-provider';
import { useBilling, usePaidPlan } from './use-billing';

let service: Awaited<ReturnType<typeof startTestBackend>> | undefined;
// The hooks are unmounted before the service they listen to is closed. There is no service yet if
// starting the first one failed.
afterEach(async () => {
  cleanup();
  forgetKeptValues();
  await service?.close();
});

const refuse = () => {
  throw new Error('Out of order');
};

// Each case gives the record's answer, the deployment's features, and then the expected status and
// paid plan. A missing record leaves the plan unknown rather than unpaid.
it.each<[string, () => object, object | null, string, boolean | string]>([
  ['a paid plan', () => ({ status: 'ready', syncedAt: 1, isPaid: true }), {}, 'ready', true],
  ['the free plan', () => ({ status: 'ready', syncedAt: 1, isPaid: false }), {}, 'ready', false],
  ['no billing set up', () => ({ status: 'disabled' }), null, 'disabled', true],
  [
    'a deployment without billing',
    () => ({ status: 'ready', syncedAt: 1, isPaid: false }),
    { billing: false },
    'ready',
    true,
  ],
  ['a record that can’t be had', refuse, {}, 'unavailable', 'unknown'],
  [
    'a record that can’t be brought up to date',
    () => ({ status: 'unknown', syncedAt: 0 }),
    {},
    'unavailable',
    'unknown',
  ],
])('with %s', async (_, get, features, status, paid) => {
  service = await startTestBackend(
    functionsOf({
      billing: { get: query({}, get as () => never), refresh: action({}, refuse) },
      features: { get: openQuery({}, () => features as never) },
    }),
  );
  const { result } = renderHook(() => [useBilling().status, usePaidPlan()], {
    wrapper: withBackend(service.reactClient()),
  });
  // Until the answers come, neither hook may settle on anything, not even on a deployment without
  // billing.
  expect(result.current).toEqual(['loading', 'unknown']);
  await waitFor(() => expect(result.current).toEqual([status, paid]));
});
