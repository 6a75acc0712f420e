import type { OptimisticLocalStore } from 'convex/browser';

import { threadApi } from '@/foundation/backend/thread-api';
import type { ServerRow } from '@/message/server-row';

const { listForThread } = threadApi.messages;

/** Shows a change of a thread's messages before the backend has made it. */
export function changeRows(
  store: OptimisticLocalStore,
  threadId: string,
  change: (rows: readonly ServerRow[]) => readonly ServerRow[],
): void {
  const rows = store.getQuery(listForThread, { threadId });
  if (Array.isArray(rows)) store.setQuery(listForThread, { threadId }, change(rows));
}

export const changeRow = (
  store: OptimisticLocalStore,
  threadId: string,
  rowId: string,
  change: (row: ServerRow) => ServerRow,
) => changeRows(store, threadId, (rows) => rows.map((row) => (row.id === rowId ? change(row) : row)));
