import { v } from 'convex/values';

import { query } from '../backend/functions';
import { codeTasks } from '../chat/code-sessions';

/** What a call has begun on the person's computers: the last two code sessions stand in for it. */
export const codeCards = query({ sessionId: v.string() }, ({ db }) => {
  const all = db.find(codeTasks);
  const tasks = all.filter(({ threadId }) => threadId === all.at(-1)?.threadId).slice(-2);
  return { threadId: tasks[0]?.threadId, taskIds: tasks.map(({ id }) => id), pulls: tasks.flatMap(({ pulls }) => pulls) };
});
