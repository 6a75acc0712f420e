/*
 * Settles whether a reply may use a computer, and which computer a thread is tied to. Allowing and
 * denying share one path that writes the answer into the message, and allowing then starts the
 * next turn. The thread stores only the computer's id, which is looked up again when it is read.
 */
import { ConvexError, v } from 'convex/values';

import { mutation, query, type MutationContext } from '../backend/functions';
import { computerOf, computersOf, wakeCloud } from '../chat/computers';
import { isLive, messageOf, messages, threadOf, threads, type Phase } from '../chat/rows';
import { startTurn } from '../chat/turns';

/**
 * A request that was decided automatically doesn't wait for the person, so it isn't open.
 */
const isOpen = ({ kind, pending, decision, auto }: Phase) => kind === 'computer' && !pending && !decision && !auto;

/** Writes the person's answer into the message that asks for a computer. */
function decide({ db }: MutationContext, threadId: string, messageId: string, answer: Partial<Phase>) {
  const { phases = [] } = messageOf(db, threadId, messageId);
  // Any live reply in the thread blocks the answer, not just one in this message.
  if (db.find(messages, { threadId }).some(isLive)) throw new ConvexError('Korvu is still replying.');
  const open = phases.findLast(isOpen);
  if (!open) throw new ConvexError('That request was answered already.');
  // Compares by identity, so with two open requests only the later one is answered.
  db.change(messages, messageId, { phases: phases.map((phase) => (phase === open ? { ...phase, ...answer } : phase)) });
}

/** Lets the reply use the computer, which starts the next turn. */
export const allow = mutation({ threadId: v.string(), messageId: v.string(), deviceId: v.string() }, (ctx, { threadId, messageId, deviceId }) => {
  threadOf(ctx.db, threadId);
  const { name } = computerOf(ctx.db, deviceId);
  // The next turn runs with the options of the person's last message.
  const options = ctx.db.find(messages, { threadId, role: 'user' }).at(-1)?.options ?? { model: 'Auto', thinking: false };
  decide(ctx, threadId, messageId, { decision: 'allowed', deviceId, device: name });
  return startTurn(ctx, threadId, { content: 'Go ahead.', options });
});

export const deny = mutation({ threadId: v.string(), messageId: v.string() }, (ctx, { threadId, messageId }) => decide(ctx, threadId, messageId, { decision: 'denied' }));

/** The computer that a thread uses. */
export const forThread = query({ threadId: v.string() }, ({ db }, { threadId }) => {
  const { device } = threadOf(db, threadId);
  // A computer that is no longer linked isn't found, and the thread then counts as having none.
  const computer = computersOf(db).find(({ id }) => id === device);
  if (!computer) return null;
  const { id: deviceId, name, platform, online, cloud = false } = computer;
  return { deviceId, name, platform, online, cloud };
});

export const start = mutation({ threadId: v.string(), deviceId: v.string() }, (ctx, { threadId, deviceId }) => {
  const { db } = ctx;
  threadOf(db, threadId);
  const { id, name, online, cloud } = computerOf(db, deviceId);
  if (!online) throw new ConvexError(`${name} is offline.`);
  db.change(threads, threadId, { device: id });
  if (cloud) wakeCloud(ctx);
});

export const stop = mutation({ threadId: v.string() }, ({ db }, { threadId }) => {
  threadOf(db, threadId);
  db.change(threads, threadId, { device: undefined });
});
