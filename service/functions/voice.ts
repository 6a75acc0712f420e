import { ConvexError, v } from 'convex/values';

import { action, backstage, mutation, query, type MutationContext } from '../backend/functions';
import { table } from '../backend/tables';
import { codeTasks } from '../chat/code-sessions';
import { paintPicture } from '../chat/painter';
import { messages, threadOf, threads } from '../chat/rows';
import { sending } from '../chat/sending';
import { startThread } from '../chat/turns';
import { answerCall, type VoicePeer } from '../chat/voice-peer';

interface Picture {
  key: string;
  messageId: string;
  prompt: string;
  state: 'painting' | 'ready' | 'failed';
  storageId?: string;
  width?: number;
  height?: number;
}

interface Call {
  id: string;
  threadId: string;
  status: 'connecting' | 'live' | 'ended';
  working: boolean;
  endMessage?: string;
  pictures: Picture[];
  /** How many of its sentences its thread didn't take, because it was locked. */
  refused?: number;
}

const calls = table<Call>('voiceCalls');
/** What befalls the account's next call. */
const plans = table<{ id: 'next'; refusal?: string; waits?: number }>('voicePlans');

const peers = new Map<string, VoicePeer>();

/** When painting begins and ends, after the call has connected. */
const PAINTINGS = [
  { prompt: 'A lighthouse above the morning fog', from: 6000, to: 12_000, size: { width: 640, height: 480 } },
  { prompt: 'The same lighthouse in a storm', from: 14_000, to: 18_000, size: { width: 480, height: 640 } },
  { prompt: 'A picture that doesn’t come out', from: 20_000, to: 24_000 },
];

export const start = action({ threadId: v.optional(v.string()), sdp: v.string(), options: sending.options }, async ({ transact }, { threadId, sdp, options }) => {
  const plan = transact(({ db }) => {
    const next = db.get(plans, 'next');
    if (next) db.remove(plans, 'next');
    if (threadId !== undefined) threadOf(db, threadId);
    return next;
  });
  if (plan?.waits) await new Promise((resolve) => setTimeout(resolve, plan.waits));
  if (plan?.refusal) throw new ConvexError(plan.refusal);

  const call = transact((ctx) => {
    const held = threadId ?? startThread(ctx, { content: 'Voice call', options }, {}).id;
    return ctx.db.add(calls, { threadId: held, status: 'connecting', working: false, pictures: [] });
  });
  const peer = await answerCall(sdp, {
    onSaid: (words) => transact(({ db }) => leaveWords(db, call.id, words)),
    onGone() {
      peers.delete(call.id);
      // A reset of the service forgets calls that are on.
      transact(({ db }) => void (db.get(calls, call.id) && db.change(calls, call.id, { status: 'ended', working: false })));
    },
  });
  peers.set(call.id, peer);
  return { sessionId: call.id, sdp: peer.sdp, threadId: call.threadId };
});

/** What is said stands in the thread, unless that takes sealed words only. */
function leaveWords(db: MutationContext['db'], callId: string, content: string) {
  const { threadId, refused = 0 } = db.get(calls, callId) ?? {};
  const thread = threadId !== undefined && db.get(threads, threadId);
  if (!thread) return;
  if (thread.lock) return db.change(calls, callId, { refused: refused + 1 });
  const createdAt = Date.now();
  const spoken = { threadId: thread.id, role: 'assistant' as const, content, createdAt, status: 'complete' as const, phases: [], voice: true };
  db.add(messages, spoken);
  db.change(threads, thread.id, { updatedAt: createdAt });
}

export const connected = mutation({ sessionId: v.string() }, ({ db, after }, { sessionId }) => {
  if (db.get(calls, sessionId)?.status !== 'connecting') return;
  db.change(calls, sessionId, { status: 'live' });
  for (const [place, { prompt, from, to, size }] of PAINTINGS.entries()) {
    const picture: Picture = { key: `${sessionId}-${place}`, messageId: sessionId, prompt, state: 'painting' };
    after(from, (ctx) => putPicture(ctx, sessionId, picture));
    after(to, (ctx) => {
      if (!size) return putPicture(ctx, sessionId, { ...picture, state: 'failed' });
      const { storageId, width, height } = paintPicture(ctx, prompt, size);
      putPicture(ctx, sessionId, { ...picture, state: 'ready', storageId, width, height });
    });
  }
});

function putPicture({ db }: MutationContext, sessionId: string, picture: Picture) {
  const call = db.get(calls, sessionId);
  if (call?.status !== 'live') return;
  const others = call.pictures.filter(({ key }) => key !== picture.key);
  db.change(calls, sessionId, { pictures: [...others, picture], working: picture.state === 'painting' });
}

export const end = mutation({ sessionId: v.string() }, (_, { sessionId }) => {
  // Closing the line writes to the call, which this transaction must not be in the way of.
  setImmediate(() => peers.get(sessionId)?.close());
});

export const get = query({ sessionId: v.string() }, ({ db }, { sessionId }) => {
  const call = db.get(calls, sessionId);
  return call ? { working: call.working, status: call.status, endMessage: call.endMessage ?? null } : null;
});

export const pictures = query({ sessionId: v.string() }, ({ db, files }, { sessionId }) =>
  (db.get(calls, sessionId)?.pictures ?? []).map(({ storageId, ...picture }) => ({ ...picture, ...(storageId !== undefined && { url: files.url(storageId) }) })),
);

/** What a call has begun on the person's computers: the last two code sessions of its thread stand in for it. */
export const codeCards = query({ sessionId: v.string() }, ({ db }, { sessionId }) => {
  const all = db.find(codeTasks);
  const threadId = db.get(calls, sessionId)?.threadId ?? all.at(-1)?.threadId;
  const tasks = all.filter((task) => task.threadId === threadId).slice(-2);
  return { threadId: tasks[0]?.threadId, taskIds: tasks.map(({ id }) => id), pulls: tasks.flatMap((task) => task.pulls) };
});

/** Refuses the next call with a sentence, or lets it wait for so many milliseconds. */
export const planNext = backstage({ refusal: v.optional(v.string()), waits: v.optional(v.number()) }, ({ db }, plan) => db.replace(plans, { id: 'next', ...plan }));

/** Sends an event to the account's calls, such as "session.paused" or "session.closed". */
export const tell = backstage({ type: v.string() }, ({ db }, { type }) => {
  for (const { id } of db.find(calls)) peers.get(id)?.tell({ type, reason: 'asked' });
});

/** Ends the account's calls with a sentence for the person. */
export const finish = backstage({ words: v.string() }, ({ db }, { words }) => {
  for (const { id, status } of db.find(calls)) if (status !== 'ended') db.change(calls, id, { status: 'ended', endMessage: words });
});

/** All calls so far, the oldest first. */
export const held = backstage({}, ({ db }) => db.find(calls).map(({ id, status, refused }) => ({ status, isOpen: peers.has(id), refused })));
