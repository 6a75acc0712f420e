/*
 * Tests the card that asks to use a computer, against a test backend with live queries and
 * mutations. `ask` sends a message, freezes the reply once its request is written and waits for
 * the card. A test then presses buttons while the reply stands still, or calls `goOn` to let it
 * run to its end. Which of the two comes first matters, because an answer leaves only after the
 * reply has ended.
 */
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { pendingSendsOf } from '@/chat/chat-book';
import { toChatMessage } from '@/chat/message';
import type { PhaseOf } from '@/chat/phases';
import type { ServerRow } from '@/chat/server-row';
import { openRequestIn } from '@/code/step-words/open-request';
import { api } from '@/foundation/backend/api';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { threadApi } from '@/foundation/backend/thread-api';

import { startTestBackend } from '../../../service/backend/testing';
import { functions } from '../../../service/functions';
import { withBackend } from '../../../tests/backend-provider';
import { ComputerRequest } from './computer-request';
import { whenReplyEnds } from './reply-end';
import { ComputerRequestsContext } from './requests-context';

vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(functions);
  client = service.reactClient('ana');
});
// Unmounting comes first, so that the drawn components stop using the service before it closes.
afterEach(async () => {
  cleanup();
  await service.close();
});

/** All requests of a thread, with its messages as a transcript would have them. */
function Requests({ threadId }: { threadId: string }) {
  const rows = useLiveQuery(threadApi.messages.listForThread, { threadId });
  // Until the query gives an array, the thread counts as empty and no card is drawn.
  const messages = Array.isArray(rows) ? rows.map((row: ServerRow) => toChatMessage(row)) : [];
  const requests = messages.flatMap((message) =>
    message.role === 'assistant'
      ? message.phases
          .filter((phase): phase is PhaseOf<'computer'> => phase.kind === 'computer')
          .map((phase) => ({ phase, id: message.id }))
      : [],
  );
  // The message id is the key, so this works for replies with at most one computer request each.
  return (
    <ComputerRequestsContext value={{ chatKey: 'chat', threadId, openIn: openRequestIn(messages) }}>
      {requests.map(({ phase, id }) => (
        <ComputerRequest key={id} phase={phase} messageId={id} />
      ))}
    </ComputerRequestsContext>
  );
}

/**
 * Without a thread id the key is left out altogether. `ask` calls it that way and takes the
 * thread's id from the result.
 */
const send = (content: string, threadId?: string) =>
  client.mutation(api.messages.sendUserMessage, {
    content,
    options: { routed: true, model: 'Auto', search: true, thinking: false },
    ...(threadId && { threadId }),
  });

/** Draws a thread whose reply asks for a computer. Time stands still from the request on. */
async function ask() {
  service.backend.setPace(50);
  // Following has to begin before the message is sent, or the write that holds the request could
  // pass unseen.
  const stopFollowing = service.backend.follow((writes) => {
    if (!writes.some(({ after }) => after && openRequestIn([toChatMessage(after as unknown as ServerRow)]))) return;
    // The follower removes itself at the first open request. Otherwise a later write to the same
    // reply would freeze it again after `goOn`.
    stopFollowing();
    service.backend.setPace(0, 'ana');
  });
  const { threadId } = await send('show computer');
  render(
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <Requests threadId={threadId} />
    </SafeAreaInsetsContext>,
    { wrapper: withBackend(client) },
  );
  // The tests press buttons as soon as `ask` returns, so it waits until the card is on screen.
  await screen.findByRole('button', { name: /Studio Mac/ });
  return threadId;
}
const goOn = () => service.backend.setPace(50, 'ana');

const button = (name: string | RegExp) => screen.getByRole('button', { name });
const press = (name: string | RegExp) => fireEvent.click(button(name));
const isDisabled = (name: string) => button(name).getAttribute('aria-disabled') === 'true';

it('sends leave only when the reply has ended, and shows at once that it did', async () => {
  const threadId = await ask();
  press('Allow');
  // A send that left too early gets 50 ms to show up. Without this wait the empty list below would
  // prove little.
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  expect([button('Allow').getAttribute('aria-busy'), isDisabled('Don’t allow'), pendingSendsOf('chat')]).toEqual([
    'true',
    true,
    [],
  ]);

  goOn();
  await screen.findByText('Allowed on Studio Mac');
  expect(pendingSendsOf('chat')).toMatchObject([{ text: 'Go ahead.', sent: { threadId } }]);
});

it('says why a computer can’t be used, and takes another', async () => {
  await ask();
  press(/Use another computer/);
  press(/Travel laptop · Last seen/);
  expect(screen.getByText('Travel laptop can’t be reached right now. Check that Korvu is running on it.')).toBeTruthy();
  // An unreachable computer blocks only the permission; the person can still refuse.
  expect([isDisabled('Allow'), isDisabled('Don’t allow')]).toEqual([true, false]);
  press(/Use another computer/);
  press(/Studio Mac · Online/);
  expect(isDisabled('Allow')).toBe(false);
});

it('opens again when a denial fails, and says why', async () => {
  const threadId = await ask();
  goOn();
  // With the reply already over, the denial doesn't have to wait for its end and meets the trap
  // right away.
  await whenReplyEnds(client, threadId, 5000);
  // The delay leaves time to see “Not allowed” before the failure takes it back.
  service.backend.switches.setDelay(100);
  service.backend.switches.setTrap({ kind: 'fail', call: 'computer.deny', words: 'Not now.' });
  press('Don’t allow');
  await screen.findByText('Not allowed');
  await screen.findByText('Not now.');
  // `press` throws when it finds no such button, so this also proves that the card is open again.
  press('Don’t allow');
  await screen.findByText('Not allowed');
});

it('lets only the latest request be answered', async () => {
  const threadId = await ask();
  goOn();
  await whenReplyEnds(client, threadId, 5000);
  await act(() => send('show computer', threadId));
  await screen.findByText('Not answered');
  // Both requests are drawn by now, and just one of them may still offer the button.
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Allow' })).toHaveLength(1));
});

it('gives up on a reply that does not end', async () => {
  const threadId = await ask();
  // `goOn` was not called, so the reply is still frozen. The wait runs out after 20 ms and gives
  // false instead of throwing.
  expect(await whenReplyEnds(client, threadId, 20)).toBe(false);
});
