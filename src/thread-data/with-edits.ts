import type { ServerRow } from '@/message/server-row';

import type { Waiting } from './outbox';

/** The rows of a thread with what their person has made of them, also before the backend can hear of it. */
export function withEdits(rows: readonly ServerRow[], entries: readonly Waiting[]): readonly ServerRow[] {
  const edits = new Map(entries.flatMap(({ kind, messageId, isBack, text }) => (kind === 'edit' && !isBack ? [[messageId, text]] : [])));
  if (!rows.some(({ id, content }) => edits.has(id) && edits.get(id) !== content)) return rows;
  return rows.map((row) => ({ ...row, content: edits.get(row.id) ?? row.content }));
}
