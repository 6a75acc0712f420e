import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { showAlert } from '@/platform/alert';

import { startTestBackend } from '../../../service/backend/testing';
import { functions } from '../../../service/functions';
import { withBackend } from '../../../tests/backend-provider';
import { keepSuggestions } from './suggestions';
import { useSuggestions } from './use-suggestions';

vi.mock('@clerk/expo', () => ({ useAuth: () => ({ userId: 'ana' }) }));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn() }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(functions);
  service.backend.setPace(20);
  client = service.reactClient();
});
afterEach(async () => {
  cleanup();
  await service.close();
  keepSuggestions('ana', []);
});

function follow() {
  const { result } = renderHook(() => useSuggestions({ replenishes: true }), { wrapper: withBackend(client) });
  return {
    prompts: () => result.current.suggestions?.map(({ prompt }) => prompt),
    dismiss: (prompt: string) => act(() => result.current.dismiss(prompt)),
  };
}

it('a suggestion known from before makes room when it is dismissed, and comes back when that fails', async () => {
  service.backend.switches.setLacks(['homeSuggestions.get', 'homeSuggestionRows.dismiss']);
  keepSuggestions('ana', [...'abcd'].map((prompt) => ({ prompt, icon: 'book' })));
  const { prompts, dismiss } = follow();
  expect(prompts()).toEqual(['a', 'b', 'c']);
  dismiss('b');
  expect(prompts()).toEqual(['a', 'c', 'd']);
  await waitFor(() => expect(prompts()).toEqual(['a', 'b', 'c']));
  expect(showAlert).toHaveBeenCalledWith("Couldn't dismiss that suggestion", expect.any(String));
});

it('a dismissed suggestion gives way at once, and more are fetched before the places run empty', async () => {
  const fetched = vi.spyOn(client, 'action');
  const { prompts, dismiss } = follow();
  await waitFor(() => expect(prompts()).toHaveLength(3));
  for (let left = 6; left > 3; left -= 1) {
    expect(fetched).not.toHaveBeenCalled();
    const [first = ''] = prompts() ?? [];
    dismiss(first);
    expect(prompts()).not.toContain(first);
    expect(prompts()).toHaveLength(3);
  }
  expect(fetched).toHaveBeenCalledTimes(1);
  const [first = ''] = prompts() ?? [];
  dismiss(first);
  expect(prompts()).toHaveLength(2);
  await waitFor(() => expect(prompts()).toHaveLength(3));
  expect(fetched).toHaveBeenCalledTimes(1);
});
