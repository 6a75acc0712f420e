import type { ServerRow } from '@/message/server-row';

import { lockedStreamOf } from './locked-streams';
import { isSealed, openText, UNREADABLE } from './sealed-text';
import { isThreadOpen, readKey } from './thread-keys';

type Rows = readonly ServerRow[];

/** A person writes no sealed text by themselves, so it tells even where the row's mark is missing. */
export const hasSealedRows = (rows: readonly Pick<ServerRow, 'sealed' | 'role' | 'content'>[] | undefined) =>
  rows?.some(({ sealed, role, content }) => sealed === true || (role === 'user' && isSealed(content))) ?? false;

/** The rows of an open thread as they are shown. Their replies grow on this phone, not in the backend's streams. */
export const openRows = (rows: Rows, key: Uint8Array): Rows => rows.map((row) => openedRow(row, openText(key, row.content)));

/**
 * Only who has the key can seal words, so all others may be anybody's: they are neither shown nor sent on. Errors and replies
 * without a word are stored as they are. Steps and files there are none in a locked thread.
 */
const openedRow = ({ sealed: _, ...row }: ServerRow, words: string): ServerRow => ({
  ...row,
  content: isSealed(row.content) || row.status === 'error' || row.content === '' ? words : UNREADABLE,
  phases: [],
  attachments: [],
  ...(row.role === 'assistant' && { streamId: lockedStreamOf(row.id) }),
});

/** How long a thread's texts may be opened at a time: within a frame, with room for its drawing. */
const STRETCH_MS = 8;

/**
 * Opens the rows of a thread bit by bit, and later only the texts that have changed. The key is read only for those, as that
 * counts as a use of it: after each lost connection the same rows come again.
 */
export function createRowOpener() {
  const texts = new Map<string, { sealed: string; plain: string }>();
  let given: Rows | undefined;
  let whole: Rows | undefined;
  let isWhole = false;

  function goOn(rows: Rows, threadId: string): Rows | undefined {
    if (!isThreadOpen(threadId)) return undefined;
    const end = performance.now() + STRETCH_MS;
    const opened: ServerRow[] = [];
    for (const row of rows) {
      let text = texts.get(row.id);
      if (text?.sealed !== row.content) {
        const key = performance.now() < end ? readKey(threadId) : undefined;
        if (!key) return undefined;
        texts.set(row.id, (text = { sealed: row.content, plain: openText(key, row.content) }));
      }
      opened.push(openedRow(row, text.plain));
    }
    return opened;
  }

  return {
    /** The last rows that were opened whole. While those given are not, it is to be called again after a pause. */
    open(threadId: string, rows: Rows): { rows: Rows | undefined; isWhole: boolean } {
      if (rows !== given || !isWhole) {
        const opened = goOn(rows, threadId);
        given = rows;
        isWhole = opened !== undefined;
        if (opened) whole = opened;
      }
      return { rows: whole, isWhole };
    },
    /** No plain word of a closed thread stays in memory. */
    forget() {
      texts.clear();
      given = whole = undefined;
      isWhole = false;
    },
  };
}
