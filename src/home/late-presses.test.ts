import type { ConvexReactClient } from 'convex/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { attach, cancelProduct } from '@/billing/shop/provider';
import { answerCodeAsk } from '@/code/asks/answer-code-ask';
import { startSession } from '@/code/sessions/use-code-sessions';
import { connectionOf, holdToLine, upToDate } from '@/foundation/backend/line';
import { reading } from '@/foundation/backend/read';
import { lockedApi } from '@/locked/locked-api';
import { secureInputApi } from '@/secure/secure-input-api';
import { addMemory, forgetMemory } from '@/settings/memory/memory-store';
import { createReplyActions } from '@/thread-data/reply-actions';
import { createThreadActions } from '@/threads/thread-actions';

import { startTestBackend } from '../../service/backend/testing';
import { functions } from '../../service/functions';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));
vi.mock('@/platform/alert', () => ({ showAlert: vi.fn(), dropAlerts: vi.fn() }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(functions);
  client = holdToLine(service.reactClient('ana'));
  await upToDate(client);
});
afterEach(async () => {
  vi.restoreAllMocks();
  await service.close();
});

const ask = { id: 'a', ask: 'a', taskId: 't', session: 's', computer: 'Mac', sending: false, kind: 'approval', what: 'command' } as never;
const PRESSES: [string, () => Promise<unknown>][] = [
  ['a command is approved', () => answerCodeAsk(client, 'thread', ask, { kind: 'approval', decision: 'accept' })],
  ['a session is started', () => startSession(client, { id: 't', title: '', state: 'asked', computer: null })],
  ['a secret is given', () => client.mutation(secureInputApi.answer, { id: 'a', sealed: {} as never })],
  ['a card is charged', () => attach(client, { productId: 'pro', successUrl: 'https://a.example', read: reading(() => 'pro') }, "Couldn't buy that")],
  ['a plan is cancelled', () => cancelProduct(client, 'pro', "Couldn't cancel that")],
  ['a reply is written again', () => createReplyActions(client, 'thread').retry('message')],
  ['a thread is deleted', () => createThreadActions(client).remove('thread')],
  ['a lock is taken off', () => client.mutation(lockedApi.removeLock, { threadId: 'thread', title: 'plain', bodies: [] })],
  ['a memory is added', () => addMemory(client, 'Sails', false)],
  ['a memory is forgotten', () => forgetMemory(client, 'memory')],
  ['a thread is shared', () => createThreadActions(client).share('thread', () => {})],
];

it.each(['without a line', 'on a line that has stalled'])('nothing that is pressed %s happens later', async (when) => {
  const taken = [vi.spyOn(service.backend, 'mutation'), vi.spyOn(service.backend, 'action')];
  const refuse = vi.spyOn(service.sync, 'accept').mockImplementation((socket) => socket.close());
  const isStalled = when !== 'without a line';
  if (isStalled) service.sync.stall(8000);
  else service.sync.cut();
  await vi.waitFor(() => expect(connectionOf(client)).toBe(isStalled ? 'there' : 'lost'));

  // This can't do harm a minute later, so it doesn't ask first.
  const presses = PRESSES.filter(([name]) => !isStalled || !name.includes('added'));
  const outcomes = await Promise.all(presses.map(([, press]) => press().then((value) => value, () => false)));
  for (const outcome of outcomes) expect(outcome === false || (outcome as { ok: boolean }).ok === false).toBe(true);
  refuse.mockRestore();
  if (isStalled) await new Promise((resolve) => setTimeout(resolve, 2500));
  else window.dispatchEvent(new Event('online'));
  await upToDate(client);
  await new Promise((resolve) => setTimeout(resolve, 300));
  // A list that is read anew does nothing.
  const done = taken.flatMap(({ mock }) => mock.calls.map(([name]) => name)).filter((name) => !name.includes('list'));
  expect(done).toEqual([]);
});
