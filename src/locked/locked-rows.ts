import { sealedTextOpener } from '@/app-state/sealed-text';
import type { ServerRow } from '@/message/server-row';

import { lockedStreamOf } from './locked-streams';

export const hasSealedRows = (rows: readonly Pick<ServerRow, 'sealed'>[] | undefined) =>
  rows?.some(({ sealed }) => sealed === true) ?? false;

/** The rows of an open thread as they are shown. Their replies grow on this phone, not in the backend's streams. */
export function openRows(rows: readonly ServerRow[], key: Uint8Array): readonly ServerRow[] {
  const opener = sealedTextOpener.get();
  if (!opener) return rows;
  return rows.map(({ sealed: _, ...row }) => ({
    ...row,
    content: opener.open(key, row.content),
    ...(row.role === 'assistant' && { streamId: lockedStreamOf(row.id) }),
  }));
}
