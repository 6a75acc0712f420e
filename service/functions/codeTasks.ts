import { v } from 'convex/values';

import { mutation, query } from '../backend/functions';
import { codeNotices, codeTasks } from '../chat/artifacts';

export const get = query({ taskId: v.string() }, ({ db }, { taskId }) => db.get(codeTasks, taskId) ?? null);

/** The threads whose code sessions wait for the person. None does here: code sessions run on linked computers. */
export const waitingThreads = query({}, () => []);

/** Those that need the person, or failed. */
export const notices = query({ threadId: v.string() }, ({ db }, { threadId }) =>
  db.find(codeNotices, { threadId }).map(({ id, state, title, project }) => ({ id, state, title, project })),
);

export const dismissNotice = mutation({ taskId: v.string() }, ({ db }, { taskId }) => db.remove(codeNotices, taskId));
