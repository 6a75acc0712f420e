/*
 * Shows a client the code sessions of its threads and passes the person's decisions on to them.
 * The queries read the tasks and their open asks from the tables, while starting a task and
 * answering an ask are left to the session code. Two backstage functions let a test refuse an
 * answer or read all steps.
 */
import { v } from 'convex/values';

import { backstage, mutation, query } from '../backend/functions';
import { askRow, codeAsks, codeTasks, handOver, refuseNextAnswer, startProposed, waitingTasks } from '../chat/code-sessions';

/** One that needs the person, or failed. */
const callsForPerson = ({ state, dismissed }: { state: string; dismissed?: true }) => !dismissed && ['asked', 'waiting', 'failed'].includes(state);

export const get = query({ taskId: v.string() }, ({ db }, { taskId }) => {
  const task = db.get(codeTasks, taskId);
  if (!task) return null;
  // Takes out three fields and returns the rest, so a field newly added to tasks reaches the
  // client unless it is named here too.
  const { moves: _, dismissed: __, threadId: ___, ...record } = task;
  return record;
});

export const start = mutation({ taskId: v.string() }, (ctx, { taskId }) => startProposed(ctx, taskId));

/** What the sessions of a thread wait for, the oldest first. */
export const asks = query({ threadId: v.string() }, ({ db }, { threadId }) =>
  db.find(codeAsks, { threadId }).flatMap((ask) => {
    // An ask whose task is gone is left out.
    const task = db.get(codeTasks, ask.taskId);
    return task ? [askRow(task, ask)] : [];
  }),
);

/**
 * Only the id is required, so an answer can be choices, free text or a skip.
 */
const given = v.object({ id: v.string(), selected: v.optional(v.array(v.string())), text: v.optional(v.string()), skipped: v.optional(v.boolean()) });
const answer = v.union(
  v.object({ kind: v.literal('question'), answers: v.array(given) }),
  v.object({ kind: v.literal('approval'), decision: v.union(v.literal('accept'), v.literal('acceptForSession'), v.literal('decline')) }),
  v.object({ kind: v.literal('secret'), sealed: v.object({ key: v.string(), iv: v.string(), data: v.string() }) }),
  v.object({ kind: v.literal('decline') }),
);

export const sendToCodeSession = mutation({ askId: v.string(), answer }, (ctx, { askId, answer: said }) => handOver(ctx, askId, said));

/** The threads whose code sessions wait for the person. */
export const waitingThreads = query({}, ({ db }) => [...new Set(waitingTasks(db).map(({ threadId }) => threadId))]);

/**
 * Lists tasks that were asked, are waiting or have failed, until they are dismissed.
 */
export const notices = query({ threadId: v.string() }, ({ db }, { threadId }) =>
  db
    .find(codeTasks, { threadId })
    .filter(callsForPerson)
    .map(({ id, state, title, project }) => ({ id, state, title, project })),
);

/**
 * Hides the notice and not the task, which `get` still returns without telling of the flag.
 */
export const dismissNotice = mutation({ taskId: v.string() }, ({ db }, { taskId }) => void db.change(codeTasks, taskId, { dismissed: true }));

/** The computer doesn't take the next answer, in these words. */
export const refuseNext = backstage({ words: v.string() }, ({ db }, { words }) => refuseNextAnswer(db, words));

/** The sessions with all their steps, as the computer has them. */
export const told = backstage({}, ({ db }) => db.find(codeTasks).map(({ title, state, steps }) => ({ title, state, steps })));
