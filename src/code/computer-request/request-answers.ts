import { useConvex, type ConvexReactClient } from 'convex/react';

import { outcomeOf, type Outcome } from '@/foundation/backend/outcome';
import type { Read } from '@/foundation/backend/read';
import { threadApi } from '@/foundation/backend/thread-api';
import { fail } from '@/foundation/haptics';
import { record } from '@/foundation/readers';
import { toChatMessage } from '@/message/message';
import type { PhaseOf } from '@/message/phases';
import type { ServerRow } from '@/message/server-row';
import { beginSend, failSend, settleSend } from '@/thread-data/chat-book';
import { changeRow } from '@/thread-data/optimistic-rows';
import { plainMutation } from '@/thread-data/plain-calls';

import { devicesApi } from '../computers/devices-api';
import { whenReplyEnds } from './reply-end';

/** The message with which the person lets a reply use a computer. */
const GO_AHEAD = 'Go ahead.';
const LONGEST_WAIT = 15_000;

type Wanted = PhaseOf<'computer'>;

const wordsOf = ({ reason, deviceId, device }: Wanted) => JSON.stringify([reason, deviceId, device]);

/** What the reply asks for by now: it may have been written again. */
async function requestNow(client: ConvexReactClient, threadId: string, messageId: string) {
  const rows = (await client.query(threadApi.messages.listForThread, { threadId })) as readonly ServerRow[];
  const message = rows.filter(({ id }) => id === messageId).map((row) => toChatMessage(row))[0];
  const request = message?.role === 'assistant' ? message.phases.findLast((phase) => phase.kind === 'computer') : undefined;
  return request && wordsOf(request);
}

/** Answers the requests of a thread's replies. The backend takes answers only between replies. */
export function useComputerAnswers(chatKey: string, threadId: string) {
  const client = useConvex();
  return {
    allow: (request: Wanted, messageId: string, deviceId: string) => {
      const read = { was: wordsOf(request), now: () => requestNow(client, threadId, messageId) };
      return afterReply(client, threadId, () => allow(client, chatKey, { threadId, messageId, deviceId, read }));
    },
    deny: (messageId: string) => afterReply(client, threadId, () => deny(client, { threadId, messageId })),
  };
}

async function afterReply(
  client: ConvexReactClient,
  threadId: string,
  answer: () => Promise<unknown>,
): Promise<Outcome> {
  if (!(await whenReplyEnds(client, threadId, LONGEST_WAIT))) {
    return { ok: false, message: 'Wait for the reply to finish, then try again.' };
  }
  const outcome = await outcomeOf(answer());
  if (!outcome.ok) fail();
  return outcome;
}

/** Starts the next turn, whose messages show at once. */
async function allow(
  client: ConvexReactClient,
  chatKey: string,
  request: { threadId: string; messageId: string; deviceId: string; read: Read },
) {
  const { localId } = beginSend(chatKey, { text: GO_AHEAD, attachments: [] });
  try {
    const { userMessageId, assistantId, streamId } = await plainMutation(client, request.threadId, devicesApi.computer.allow, request);
    settleSend(chatKey, localId, { threadId: request.threadId, userMessageId, assistantId, streamId });
  } catch (error) {
    failSend(chatKey, localId);
    throw error;
  }
}

const deny = (client: ConvexReactClient, request: { threadId: string; messageId: string }) =>
  client.mutation(devicesApi.computer.deny, request, {
    optimisticUpdate: (store) => changeRow(store, request.threadId, request.messageId, withRequestsDenied),
  });

function withRequestsDenied(row: ServerRow): ServerRow {
  if (!Array.isArray(row.phases)) return row;
  const phases = row.phases.map((phase: unknown) => {
    const { kind, decision } = record(phase) ?? {};
    return kind === 'computer' && !decision ? { ...record(phase), decision: 'denied' } : phase;
  });
  return { ...row, phases };
}
