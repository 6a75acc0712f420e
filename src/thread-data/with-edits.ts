import type { ServerRow } from '@/message/server-row';

import { isStillIn } from './editions';
import { answered } from './open-question';
import type { Waiting } from './outbox';

const NOTHING: readonly Waiting[] = [];
const changesRows = ({ kind }: Waiting) => kind === 'edit' || kind === 'answers';

/** The same while neither an edit nor an answer waits, so that nothing else in the outbox has rows laid out anew. */
export const entriesWithEdits = (entries: readonly Waiting[]) => (entries.some(changesRows) ? entries : NOTHING);

/** The rows of a thread with what their person has made of them, also before the backend can hear of it. */
export function withEdits(rows: readonly ServerRow[], entries: readonly Waiting[]): readonly ServerRow[] {
  const changes = new Map(entries.filter(changesRows).map((entry) => [entry.messageId, entry]));
  const edited = (row: ServerRow) => {
    const { kind, text, answers, streamId } = changes.get(row.id) ?? {};
    if (kind === 'answers') return answers && isStillIn(row, streamId) ? answered(row, answers) : row;
    return kind === undefined || text === undefined || text === row.content ? row : { ...row, content: text };
  };
  const all = rows.map(edited);
  return all.some((row, place) => row !== rows[place]) ? all : rows;
}
