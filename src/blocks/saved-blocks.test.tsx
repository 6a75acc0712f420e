import { cleanup, act, renderHook, waitFor } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { useThreadRows } from '@/chat/use-thread-rows';
import { begunWords } from '@/app-state/begun-words';
import { api } from '@/foundation/backend/api';
import { holdToLine } from '@/foundation/backend/line';
import { threadApi } from '@/foundation/backend/thread-api';
import { forgetKeptValues, keepValue } from '@/foundation/kept-values';
import { createReplyActions } from '@/thread-data/reply-actions';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { withBackend } from '../../tests/backend-provider';
import { pastGate, say } from '../../tests/say';
import { dropBlockState, readBlockState } from './block-state';
import { uiSync, useBlockState } from './saved-blocks';
import { forgetSavedCache } from './saved-blocks/kept-cache';
import { parseUi } from './parse-ui';

vi.mock('@clerk/expo', () => ({
  useAuth: () => ({ userId: 'ana' }),
  getClerkInstance: () => ({ user: { id: 'ana' } }),
}));

const NODES = parseUi('<toggle name=dark label=Dark/><input name=name label=Name/>', true);

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
/** The client of the block that is shown. */
let shown: ConvexReactClient;
let place: { threadId: string; messageId: string; start: number };
beforeEach(async () => {
  service = await startTestBackend(functions);
  service.backend.setPace(50);
  client = service.reactClient('ana');
  shown = holdToLine(service.reactClient());
  const turn = await say(client, 'echo hello');
  place = { threadId: turn.threadId, messageId: turn.assistantId, start: 4 };
  const rows = () => client.query(threadApi.messages.listForThread, { threadId: turn.threadId });
  await waitFor(async () => expect(await rows()).toMatchObject([{}, { status: 'complete' }]));
});
afterEach(async () => {
  cleanup();
  await service.close();
  dropBlockState(`${place.messageId}:4`, ['dark']);
  forgetSavedCache();
  forgetKeptValues();
});

interface Shown {
  settled: boolean;
  edition?: string;
}

/** A block in its open thread. */
const open = () =>
  renderHook(
    ({ settled, edition }: Shown) => {
      const { state } = useThreadRows(`thread:${place.threadId}`, place.threadId, true);
      return { state, ...useBlockState({ ...place, settled, edition }, NODES, true) };
    },
    { wrapper: withBackend(shown), initialProps: { settled: true } as Shown },
  );

const saved = () => client.query(threadApi.uiState.listForThread, { threadId: place.threadId });

it('saves what is set, and shows what is set on another device', async () => {
  const { result } = open();
  await waitFor(() => expect(result.current.state).toBe('ready'));
  act(() => result.current.set(new Map([['dark', true]])));
  expect(result.current.stored.get('dark')).toBe(true);
  await waitFor(() => expect(readBlockState(`${place.messageId}:4`).size).toBe(0));
  expect(result.current.stored.get('dark')).toBe(true);
  expect(await saved()).toEqual([{ messageId: place.messageId, block: 4, control: 'dark', value: true }]);

  const changes = [{ control: 'dark', kind: 'toggle', block: 4, reset: true }];
  await client.mutation(pastGate(threadApi.uiState.save), { threadId: place.threadId, messageId: place.messageId, changes });
  await waitFor(() => expect(result.current.stored.has('dark')).toBe(false));
});

it('holds back what is set while the reply is written', async () => {
  const { result, rerender } = open();
  rerender({ settled: false });
  act(() => result.current.set(new Map([['dark', true]])));
  expect(uiSync.size()).toBe(0);
  rerender({ settled: true });
  await waitFor(async () => expect(await saved()).toHaveLength(1));
});

it('begins anew when the reply is written again, also where the backend keeps the old values', async () => {
  const { result, rerender } = open();
  act(() => result.current.set(new Map([['dark', true]])));
  await waitFor(async () => expect(await saved()).toHaveLength(1));
  const reset = vi.spyOn(functions.get('messages.resetAssistantMessage')!, 'run').mockReturnValue(null);
  await act(() => createReplyActions(shown, place.threadId).retry(place.messageId));
  reset.mockRestore();
  rerender({ settled: true, edition: 'next' });
  await waitFor(async () => expect(await saved()).toEqual([]));
  await waitFor(() => expect(result.current.stored.has('dark')).toBe(false));
});

it('sends nothing from a locked thread, whose blocks go on working', async () => {
  keepValue('threads', 'ana', [{ id: place.threadId, title: '', createdAt: 1, updatedAt: 1, locked: true }]);
  const call = vi.spyOn(service.backend, 'mutation');
  const { result, unmount } = open();
  act(() => result.current.set(new Map([['dark', true]])));
  await waitFor(() => expect(uiSync.size()).toBe(0));
  expect(result.current.stored.get('dark')).toBe(true);
  unmount();
  expect(call).not.toHaveBeenCalled();
});

it('hands on what is being typed when the thread is deleted elsewhere', async () => {
  keepValue('threads', 'ana', [{ id: place.threadId, title: '', createdAt: 1, updatedAt: 1, locked: false }]);
  const { result, unmount } = open();
  await waitFor(() => expect(result.current.state).toBe('ready'));
  await client.mutation(api.threads.deleteThread, { threadId: place.threadId });
  act(() => result.current.set(new Map([['name', 'Ada']])));
  await waitFor(() => expect(result.current.state).toBe('error'));
  unmount();
  expect([...begunWords.get().values()]).toMatchObject([{ threadId: null, text: 'Ada' }]);
  expect(uiSync.size()).toBe(0);
});
