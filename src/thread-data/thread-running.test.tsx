import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { api } from '@/foundation/backend/api';
import { threadApi } from '@/foundation/backend/thread-api';
import type { ServerRow } from '@/message/server-row';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';
import { withBackend } from '../../tests/backend-provider';
import { say } from '../../tests/say';
import { beginSend, dropSend, settleSend } from './chat-book';
import { useThreadRunning } from './thread-running';

vi.mock('@clerk/expo', () => ({}));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(functions);
  client = service.reactClient();
});
afterEach(async () => {
  cleanup();
  await service.close();
});

function follow(chatKey: string) {
  const { result, rerender } = renderHook(({ threadId }) => useThreadRunning(chatKey, threadId), {
    wrapper: withBackend(client),
    initialProps: { threadId: null as string | null },
  });
  return { result, open: (threadId: string) => rerender({ threadId }) };
}

async function lastRowOf(threadId: string) {
  const rows = (await client.query(threadApi.messages.listForThread, { threadId })) as ServerRow[];
  return rows.at(-1);
}

it('a reply runs from the press of the button until it is stopped', async () => {
  const { result, open } = follow('new:a');
  expect(result.current.running).toBe(false);
  let localId = '';
  act(() => void ({ localId } = beginSend('new:a', { text: 'show long', attachments: [] })));
  expect(result.current.running).toBe(true);
  const turn = await say(client, 'show long');
  act(() => settleSend('new:a', localId, turn));
  open(turn.threadId);
  act(() => dropSend('new:a', localId));
  await waitFor(() => expect(result.current.running).toBe(true));
  act(() => result.current.stop());
  await waitFor(() => expect(result.current.running).toBe(false));
  await waitFor(async () => expect(await lastRowOf(turn.threadId)).toMatchObject({ status: 'stopped' }));
});

it('a message that is stopped on its way has its reply stopped when it arrives', async () => {
  const { result } = follow('new:b');
  let localId = '';
  act(() => void ({ localId } = beginSend('new:b', { text: 'show long', attachments: [] })));
  act(() => result.current.stop());
  expect(result.current.running).toBe(false);
  const turn = await say(client, 'show long');
  // Its words come in before the phone knows that it is the reply to stop.
  await waitFor(async () => expect(await lastRowOf(turn.threadId)).toMatchObject({ content: expect.stringMatching(/./) }));
  const rows = client.watchQuery(threadApi.messages.listForThread, { threadId: turn.threadId });
  rows.onUpdate(() => {});
  await waitFor(() => expect(rows.localQueryResult()).toHaveLength(2));
  act(() => settleSend('new:b', localId, turn));
  await waitFor(async () => expect(await lastRowOf(turn.threadId)).toMatchObject({ status: 'stopped', content: '' }));
});

it('waits for no reply in a thread that was deleted before its first message had an answer', async () => {
  const { result, open } = follow('new:c');
  let localId = '';
  act(() => void ({ localId } = beginSend('new:c', { text: 'show long', attachments: [] })));
  const turn = await say(client, 'show long');
  await client.mutation(api.threads.deleteThread, { threadId: turn.threadId });
  act(() => settleSend('new:c', localId, turn));
  open(turn.threadId);
  await waitFor(() => expect(result.current.running).toBe(false));
});
