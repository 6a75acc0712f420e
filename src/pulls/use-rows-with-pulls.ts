import { useConvexAuth, useQueries } from 'convex/react';
import { useMemo } from 'react';

import { codeTasksApi } from '@/code/sessions/code-tasks-api';
import { shownRows } from '@/message/message';
import type { ServerRow } from '@/message/server-row';

import { pullReports, withReportedPulls } from './reported-pulls';

const NO_ROWS: readonly ServerRow[] = [];

/** The rows to show, with the pull requests that code sessions reported. The same list until something changes. */
export function useRowsWithPulls(rows: readonly ServerRow[] | undefined): readonly ServerRow[] | undefined {
  const reports = useMemo(() => pullReports(rows ?? NO_ROWS), [rows]);
  const tasks = useCodeTasks(reports.taskIds);
  return useMemo(() => rows && shownRows(withReportedPulls(rows, reports, tasks)), [rows, reports, tasks]);
}

/** The records of code tasks by id, as far as they have arrived. A failed one is an error, which has no fields. */
function useCodeTasks(taskIds: readonly string[]): Readonly<Record<string, unknown>> {
  const { isAuthenticated } = useConvexAuth();
  const wanted = isAuthenticated ? JSON.stringify(taskIds) : '[]';
  const queries = useMemo(() => {
    const ids = JSON.parse(wanted) as string[];
    return Object.fromEntries(ids.map((taskId) => [taskId, { query: codeTasksApi.get, args: { taskId } }]));
  }, [wanted]);
  return useQueries(queries);
}
