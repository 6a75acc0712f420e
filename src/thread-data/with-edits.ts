import type { ServerRow } from '@/message/server-row';

import type { Waiting } from './outbox';

const NOTHING: readonly Waiting[] = [];

/** The same while no edit waits, so that nothing else in the outbox has rows laid out anew. */
export const entriesWithEdits = (entries: readonly Waiting[]) => (entries.some(({ kind }) => kind === 'edit') ? entries : NOTHING);

/** The rows of a thread with what their person has made of them, also before the backend can hear of it. */
export function withEdits(rows: readonly ServerRow[], entries: readonly Waiting[]): readonly ServerRow[] {
  const edits = new Map(entries.flatMap(({ kind, messageId, isBack, text }) => (kind === 'edit' && !isBack ? [[messageId, text]] : [])));
  const edited = (row: ServerRow) => {
    const content = edits.get(row.id) ?? row.content;
    return content === row.content ? row : { ...row, content };
  };
  return rows.some((row) => edited(row) !== row) ? rows.map(edited) : rows;
}
