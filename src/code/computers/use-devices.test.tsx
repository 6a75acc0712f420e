import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';

import { askAgain } from '@/foundation/backend/live-query';

import { startTestBackend } from '../../../service/backend/testing';
import { functions } from '../../../service/functions';
import { withBackend } from '../../../tests/backend-provider';
import { useDevices } from './use-devices';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeAll(async () => void (service = await startTestBackend(functions)));
afterAll(async () => {
  cleanup();
  await service.close();
});

it('tells of a failure until it is asked to try again', async () => {
  service.backend.switches.setLacks(['devices.list'], 'ana');
  const client = service.reactClient('ana');
  const { result, unmount } = renderHook(useDevices, { wrapper: withBackend(client) });
  // Nobody knows yet whether computers can be linked here.
  expect(result.current.status).toBe('loading');
  await waitFor(() => expect(result.current).toEqual({ status: 'failed', computers: [] }));

  service.backend.switches.setLacks([], 'ana');
  act(() => askAgain(client));
  await waitFor(() => expect(result.current.status).toBe('ready'));
  expect(result.current.computers.map(({ online }) => online)).toEqual([true, false]);
  unmount();
});
