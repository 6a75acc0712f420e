/*
 * Handles the messages of a thread from sending to retrying, and shows them to clients without the
 * service's own fields. Sending hands over to `startTurn`, and replies are written by the turn
 * functions, so what is done here is mostly to find the right row and change it. A reply's text
 * may also live in a stream, which has a status of its own that has to be kept in step with the
 * message's.
 */
import { v } from 'convex/values';

import { mutation, query, type QueryContext } from '../backend/functions';
import { accountOf, pastOf } from '../billing/account';
import { codeTasks } from '../chat/code-sessions';
import { messageOf, messages, streams, threadOf, type Message } from '../chat/rows';
import { sending } from '../chat/sending';
import { nextTurnSoon, startReply, startThread, startTurn, writeAgain } from '../chat/turns';
import { countUploads } from '../chat/uploads';

const answer = v.object({
  id: v.string(),
  selected: v.optional(v.array(v.string())),
  text: v.optional(v.string()),
  attachments: v.optional(v.array(v.string())),
  skipped: v.optional(v.boolean()),
});

export const sendUserMessage = mutation(
  {
    ...sending,
    threadId: v.optional(v.string()),
    incognito: v.optional(v.boolean()),
    device: v.optional(v.string()),
    project: v.optional(v.string()),
  },
  (ctx, { threadId, incognito, device, project, ...message }) => {
    countUploads(ctx.db, message.attachments);
    // Without a thread id the message opens a thread of its own. `incognito`, `device` and
    // `project` matter only then, and are ignored for a thread that exists.
    const thread = threadId === undefined ? startThread(ctx, message, { incognito, device, folderId: project }) : threadOf(ctx.db, threadId);
    return startTurn(ctx, thread.id, message);
  },
);

/** An address for a file that is no part of the person's library. */
export const generateAttachmentUploadUrl = mutation({}, ({ files }) => files.uploadUrl());

export const listForThread = query({ threadId: v.string() }, (ctx, { threadId }) => {
  threadOf(ctx.db, threadId);
  return ctx.db.find(messages, { threadId }).map((message) => rowOf(ctx, message));
});

/** The fields that clients get. The rest is the service's own. */
function rowOf({ db, files }: QueryContext, { threadId: _, options: __, cutOff: ___, set: ____, codeTarget, attachments, ...row }: Message) {
  // An attachment with a `storageId` gets its address from the file store, and others keep the one
  // they came with. The storage id itself isn't sent. A code task that no longer exists leaves
  // just its `taskId`, since spreading undefined adds nothing.
  return {
    ...row,
    attachments: attachments?.map(({ id, name, size, type, storageId, url, width, height }) => ({ id, name, size, type, width, height, url: storageId ? files.url(storageId) : url })),
    codeTarget: codeTarget && { taskId: codeTarget, ...targetOf(db.get(codeTasks, codeTarget)) },
  };
}

/**
 * Passes undefined through for a missing task, and otherwise picks the two fields that clients may
 * see.
 */
const targetOf = (task: { title: string; project: string } | undefined) => task && { title: task.title, project: task.project };

/** What the last requests cost, the newest first. */
export const recentUsage = query({ limit: v.number() }, ({ db, account }, { limit }) =>
  pastOf(accountOf(db, account))
    .slice(0, limit)
    .map(({ cost, extra, tokens, ...row }) => ({
      ...row,
      usageCost: cost / 1_000_000,
      extraUsageCost: extra / 1_000_000,
      promptContentTokens: tokens?.prompt ?? null,
      inputTokens: tokens?.input ?? null,
      outputTokens: tokens?.output ?? null,
      totalTokens: tokens ? tokens.input + tokens.output : null,
    })),
);

export const getStreamBody = query({ streamId: v.string() }, ({ db }, { streamId }) => {
  const stream = db.get(streams, streamId);
  return stream ? { text: stream.text, status: stream.status } : null;
});

/** Stops a reply where the person has read to. */
export const updateAssistantMessage = mutation(
  { threadId: v.string(), messageId: v.string(), content: v.string(), status: v.literal('stopped') },
  (ctx, { threadId, messageId, content, status }) => {
    const { streamId } = messageOf(ctx.db, threadId, messageId);
    // The text the caller sends replaces what is stored, so the reply ends where the person
    // stopped reading even if more had been written.
    ctx.db.change(messages, messageId, { content, status });
    // The stream is closed as `complete` although the message says `stopped`: the stop is recorded
    // on the message alone.
    if (streamId) ctx.db.change(streams, streamId, { status: 'complete' });
    // Comes last, so that a waiting message is considered only once this reply is marked as
    // stopped.
    nextTurnSoon(ctx, threadId);
  },
);

export const resetAssistantMessage = mutation({ threadId: v.string(), messageId: v.string() }, (ctx, { threadId, messageId }) => {
  writeAgain(ctx, messageOf(ctx.db, threadId, messageId));
});

export const updateUserMessage = mutation({ threadId: v.string(), messageId: v.string(), content: v.string() }, ({ db }, { threadId, messageId, content }) => {
  messageOf(db, threadId, messageId);
  // The reply below is left as it was. Writing it anew takes a separate call to
  // `prepareAssistantRetryFromUser`.
  db.change(messages, messageId, { content });
});

/** Writes the reply to a message anew, after the message was edited. */
export const prepareAssistantRetryFromUser = mutation({ threadId: v.string(), userMessageId: v.string() }, (ctx, { threadId, userMessageId }) => {
  const asked = messageOf(ctx.db, threadId, userMessageId);
  const rows = ctx.db.find(messages, { threadId });
  // Takes the row right after the question, so it depends on the order in which `find` returns
  // them. An id that isn't among the rows would give index -1 and so pick the first row, which is
  // why `messageOf` is asked beforehand.
  const next = rows[rows.findIndex(({ id }) => id === userMessageId) + 1];
  // When the question is the last row, or another question follows it, there is no reply to
  // rewrite and a new one is started.
  if (next?.role === 'assistant') writeAgain(ctx, next);
  else startReply(ctx, asked);
});

export const answerQuestionPhase = mutation({ threadId: v.string(), messageId: v.string(), answers: v.array(answer) }, ({ db }, { threadId, messageId, answers }) => {
  const { phases = [] } = messageOf(db, threadId, messageId);
  // The latest question that is neither pending nor answered is meant. With none open nothing is
  // written, so sending the same answers twice doesn't change an earlier question.
  const open = phases.findLast(({ kind, pending, answered }) => kind === 'question' && !pending && !answered);
  // Phases are compared by identity, so a second one with equal content isn't marked too.
  if (open) db.change(messages, messageId, { phases: phases.map((phase) => (phase === open ? { ...phase, answers, answered: true } : phase)) });
});

export const stopImageGeneration = mutation({ messageId: v.string(), phaseIndex: v.number() }, ({ db }, { messageId, phaseIndex }) => {
  const phases = db.get(messages, messageId)?.phases;
  // An unknown message, an index outside the list and a phase of another kind all end in this
  // error. With phases of the kinds question and image, index 1 passes while 0 and 2 throw.
  if (phases?.[phaseIndex]?.kind !== 'image') throw new Error('Message not found');
  // Only the phase at this index is stopped, so other images of the message go on.
  db.change(messages, messageId, { phases: phases.map((phase, index) => (index === phaseIndex ? { ...phase, pending: undefined, stopped: true } : phase)) });
});
