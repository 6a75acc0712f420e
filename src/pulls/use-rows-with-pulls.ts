import { useMemo } from 'react';

import { useCodeTasks } from '@/code/sessions/use-code-sessions';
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
