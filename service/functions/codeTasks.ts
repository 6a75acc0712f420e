import { v } from 'convex/values';

import { query } from '../backend/functions';
import { codeTasks } from '../chat/artifacts';

export const get = query({ taskId: v.string() }, ({ db }, { taskId }) => db.get(codeTasks, taskId) ?? null);

/** The threads whose code sessions wait for the person. None does here: code sessions run on linked computers. */
export const waitingThreads = query({}, () => []);
