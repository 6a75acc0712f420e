import { useConvex, type ConvexReactClient } from 'convex/react';

import { outcomeOf, type Outcome } from '@/foundation/backend/outcome';
import { fail } from '@/foundation/haptics';
import { record } from '@/foundation/readers';
import type { ServerRow } from '@/message/server-row';
import { beginSend, failSend, settleSend } from '@/thread-data/chat-book';
import { changeRow } from '@/thread-data/optimistic-rows';
import { plainMutation } from '@/thread-data/plain-calls';

import { devicesApi } from '../computers/devices-api';
import { whenReplyEnds } from './reply-end';

/** The message with which the person lets a reply use a computer. */
const GO_AHEAD = 'Go ahead.';
const LONGEST_WAIT = 15_000;

/** Answers the requests of a thread's replies. The backend takes answers only between replies. */
export function useComputerAnswers(chatKey: string, threadId: string) {
  const client = useConvex();
  return {
    allow: (messageId: string, deviceId: string) =>
      afterReply(client, threadId, () => allow(client, chatKey, { threadId, messageId, deviceId })),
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
  request: { threadId: string; messageId: string; deviceId: string },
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
