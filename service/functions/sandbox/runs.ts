/*
 * Returns the whole stored row of a run, and throws when the id is unknown.
 */
import { v } from 'convex/values';

import { query } from '../../backend/functions';
import { runs } from '../../chat/sandbox';

export const detail = query({ runId: v.string() }, ({ db }, { runId }) => {
  const run = db.get(runs, runId);
  if (!run) throw new Error('Run not found');
  return run;
});
