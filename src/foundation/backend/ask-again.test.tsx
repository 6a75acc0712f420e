import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, it } from 'vitest';

import { startTestBackend } from '../../../service/backend/testing';
import { functions } from '../../../service/functions';
import { withBackend } from '../../../tests/backend-provider';
import { askAgain, useLiveQuery } from './live-query';
import { query } from './reference';

const folders = query('folders:listForCurrentUser');

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeEach(async () => {
  service = await startTestBackend(functions);
});
afterEach(async () => {
  cleanup();
  await service.close();
});

it('asks again for what has failed, however many follow it', async () => {
  service.backend.switches.setTrap({ kind: 'fail', call: 'folders.listForCurrentUser', words: 'Overloaded' });
  const client = service.reactClient();
  const wrapper = withBackend(client);
  const { result } = renderHook(() => [useLiveQuery(folders, {}), useLiveQuery(folders, {})], { wrapper });
  await waitFor(() => expect(result.current).toEqual([expect.any(Error), expect.any(Error)]));
  // The client forgets the failure only when the backend has heard that nobody asks anymore.
  service.backend.switches.setDelay(200);
  const seen: unknown[] = [];
  act(() => askAgain(client));
  await waitFor(() => {
    seen.push(...result.current);
    expect(result.current).toEqual([[], []]);
  });
  expect(seen.filter((answer) => answer instanceof Error)).toEqual([]);
});
