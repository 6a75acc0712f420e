import { useMemo } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { threadApi } from '@/foundation/backend/thread-api';
import { compact, flag, number, record, text } from '@/foundation/readers';
import { createRecentRecords } from '@/foundation/recent-records';
import { each } from '@/message/readers/tolerant';

/** A run of code in the assistant's sandbox. */
export type PythonRun = NonNullable<ReturnType<typeof toPythonRun>>;

function toPythonRun(raw: unknown) {
  const fields = record(raw);
  if (typeof fields?.code !== 'string') return undefined;
  return compact({
    code: fields.code,
    done: fields.state === 'done',
    ok: flag(fields.ok),
    output: text(fields.output),
    result: text(fields.result),
    error: text(fields.error),
    /** It began with an empty sandbox. */
    fresh: fields.fresh === true ? (true as const) : undefined,
    durationMs: number(fields.durationMs),
    /** Files that the sandbox did not keep. */
    skipped: each(fields.skipped, toSkippedFile),
  });
}

function toSkippedFile(raw: unknown) {
  const fields = record(raw);
  const path = text(fields?.path);
  return path ? { path, size: number(fields?.size) ?? 0, reason: text(fields?.reason) ?? '' } : undefined;
}

const finished = createRecentRecords<PythonRun>(24);

type FollowedRun = PythonRun | 'loading' | 'missing';

/** Takes the backend's answer for a run: undefined while there is none, an Error when the query failed. */
export function followRun(runId: string, answer: unknown): FollowedRun {
  if (answer === undefined) return finished.get(runId) ?? 'loading';
  const run = toPythonRun(answer);
  if (run) return run.done ? finished.keep(runId, run) : run;
  finished.forget(runId);
  return 'missing';
}

export function usePythonRun(runId: string): FollowedRun {
  const answer = useLiveQuery(threadApi.sandbox.runs.detail, { runId });
  return useMemo(() => followRun(runId, answer), [runId, answer]);
}
