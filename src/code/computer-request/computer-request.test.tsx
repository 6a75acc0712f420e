import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import type { ConvexReactClient } from 'convex/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

import { holdToLine } from '@/foundation/backend/line';
import { useLiveQuery } from '@/foundation/backend/live-query';
import { threadApi } from '@/foundation/backend/thread-api';
import { toChatMessage } from '@/message/message';
import type { PhaseOf } from '@/message/phases';
import type { ServerRow } from '@/message/server-row';
import { awaitedValues } from '@/thread-data/awaited-values';
import { pendingSendsOf } from '@/thread-data/chat-book';

import { backstage, functionsOf } from '../../../service/backend/functions';
import { startTestBackend } from '../../../service/backend/testing';
import { messages, threads } from '../../../service/chat/rows';
import { functions } from '../../../service/functions';
import { withBackend } from '../../../tests/backend-provider';
import { openRequestIn } from '../step-words/open-request';
import { ComputerRequest } from './computer-request';
import { whenReplyEnds } from './reply-end';
import { ComputerRequestsContext } from './requests-context';

vi.mock('@/platform/drawn-top', () => ({ tellDrawnTop: (_view: object, tell: (top: number) => void) => tell(100) }));
vi.mock('@clerk/expo', () => ({ getClerkInstance: () => ({ user: { id: 'ana' } }) }));

/** Lets a reply of a thread ask for a computer while it is still being written, and ends all replies. */
const stage = functionsOf({
  stage: {
    ask: backstage({}, ({ db }) => {
      const now = Date.now();
      const thread = {
        id: 'thread',
        title: '',
        titleStatus: 'ready',
        createdAt: now,
        updatedAt: now,
        unseen: false,
      } as const;
      db.replace(threads, thread);
      const phases = [{ kind: 'computer', reason: 'To look for photos.', deviceId: 'studio', device: 'Studio Mac' }];
      const reply = { threadId: 'thread', role: 'assistant', content: '', createdAt: now } as const;
      db.add(messages, { ...reply, status: 'streaming', phases });
    }),
    end: backstage({}, ({ db }) => {
      for (const { id } of db.find(messages)) db.change(messages, id, { status: 'complete' });
    }),
  },
});
const play = (name: 'ask' | 'end') => service.backend.backstage(`stage.${name}`, {}, { account: 'ana', origin: '' });

let service: Awaited<ReturnType<typeof startTestBackend>>;
let client: ConvexReactClient;
beforeEach(async () => {
  service = await startTestBackend(new Map([...functions, ...stage]));
  client = holdToLine(service.reactClient('ana'));
  play('ask');
  render(
    <SafeAreaInsetsContext value={{ top: 0, right: 0, bottom: 0, left: 0 }}>
      <Requests />
    </SafeAreaInsetsContext>,
    { wrapper: withBackend(client) },
  );
  await screen.findByRole('button', { name: /Studio Mac/ });
});
afterEach(async () => {
  cleanup();
  await service.close();
});

/** All requests of a thread, with its messages as a transcript would have them. */
function Requests() {
  const rows = useLiveQuery(threadApi.messages.listForThread, { threadId: 'thread' });
  const messages = Array.isArray(rows) ? rows.map((row: ServerRow) => toChatMessage(row)) : [];
  const requests = messages.flatMap((message) =>
    message.role === 'assistant'
      ? message.phases
          .filter((phase): phase is PhaseOf<'computer'> => phase.kind === 'computer')
          .map((phase) => ({ phase, id: message.id }))
      : [],
  );
  return (
    <ComputerRequestsContext value={{ chatKey: 'chat', threadId: 'thread', openIn: openRequestIn(messages) }}>
      {requests.map(({ phase, id }) => (
        <ComputerRequest key={id} phase={phase} messageId={id} />
      ))}
    </ComputerRequestsContext>
  );
}

const button = (name: string | RegExp) => screen.getByRole('button', { name });
const press = (name: string | RegExp) => fireEvent.click(button(name));
/** It has to stand there for a moment. */
async function pressAllow() {
  await act(() => new Promise((resolve) => setTimeout(resolve, 550)));
  press('Allow');
}
const isDisabled = (name: string) => button(name).getAttribute('aria-disabled') === 'true';

it('sends leave only when the reply has ended, and shows at once that it did', async () => {
  await pressAllow();
  await act(() => new Promise((resolve) => setTimeout(resolve, 50)));
  expect([button('Allow').getAttribute('aria-busy'), isDisabled('Don’t allow'), pendingSendsOf('chat')]).toEqual([
    'true',
    true,
    [],
  ]);

  play('end');
  await screen.findByText('Allowed on Studio Mac');
  await waitFor(() =>
    expect(pendingSendsOf('chat')).toMatchObject([{ text: 'Go ahead.', sent: { threadId: 'thread' } }]),
  );
});

it('starts the next turn behind everything that waits in the thread', async () => {
  play('end');
  await whenReplyEnds(client, 'thread', 5000);
  const carry = ['one reply', 'another'].map((key) => {
    let carries = () => {};
    const line = new Promise<void>((resolve) => (carries = resolve));
    awaitedValues.set(key, { threadId: 'thread', sending: line.finally(() => awaitedValues.delete(key)) });
    return carries;
  });
  await pressAllow();
  carry[0]!();
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)));
  expect(screen.queryByText('Allowed on Studio Mac')).toBeNull();
  carry[1]!();
  await screen.findByText('Allowed on Studio Mac');
});

it('says why a computer can’t be used, and takes another', async () => {
  press(/Use another computer/);
  press(/Travel laptop · Last seen/);
  await screen.findByText('Travel laptop can’t be reached right now. Check that Korvu is running on it.');
  expect([isDisabled('Allow'), isDisabled('Don’t allow')]).toEqual([true, false]);
  press(/Use another computer/);
  press(/Studio Mac · Online/);
  await waitFor(() => expect(isDisabled('Allow')).toBe(false));
});

it('opens again when a denial fails, and says why', async () => {
  play('end');
  await whenReplyEnds(client, 'thread', 5000);
  service.backend.switches.setDelay(100);
  service.backend.switches.setTrap({ kind: 'fail', call: 'computer.deny', words: 'Not now.' });
  press('Don’t allow');
  await screen.findByText('Not allowed');
  await screen.findByText('Not now.');
  press('Don’t allow');
  await screen.findByText('Not allowed');
});

it('lets only the latest request be answered', async () => {
  play('end');
  await whenReplyEnds(client, 'thread', 5000);
  play('ask');
  await screen.findByText('Not answered');
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Allow' })).toHaveLength(1));
});

it('gives up on a reply that does not end', async () => {
  expect(await whenReplyEnds(client, 'thread', 20)).toBe(false);
});
