import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, it } from 'vitest';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { withBackend } from '../../tests/backend-provider';
import { foldersApi } from './folders';
import { askForListsAgain, useListQuery } from './live-lists';

let service: Awaited<ReturnType<typeof startTestBackend>>;
beforeEach(async () => {
  service = await startTestBackend(functions);
});
afterEach(async () => {
  cleanup();
  await service.close();
});

it('asks again for a list that failed, however many follow it', async () => {
  service.backend.switches.setTrap({ kind: 'fail', call: 'folders.listForCurrentUser', words: 'Overloaded' });
  const wrapper = withBackend(service.reactClient());
  const { result } = renderHook(() => [useListQuery(foldersApi.list), useListQuery(foldersApi.list)], { wrapper });
  await waitFor(() => expect(result.current).toEqual([expect.any(Error), expect.any(Error)]));
  // The client forgets the failure only when the backend has heard that nobody asks anymore.
  service.backend.switches.setDelay(200);
  const seen: unknown[] = [];
  act(askForListsAgain);
  await waitFor(() => {
    seen.push(...result.current);
    expect(result.current).toEqual([[], []]);
  });
  expect(seen.filter((answer) => answer instanceof Error)).toEqual([]);
});
