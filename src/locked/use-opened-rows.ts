import { startTransition, useEffect, useReducer, useState } from 'react';

import type { ServerRow } from '@/message/server-row';

import { createRowOpener } from './locked-rows';

/**
 * The rows in plain text while their locked thread is open here. A long one is opened between drawings: until it is whole
 * there are the rows before, or none.
 */
export function useOpenedRows(
  threadId: string | null,
  rows: readonly ServerRow[] | undefined,
  isOpen: boolean,
): readonly ServerRow[] | undefined {
  // The opener keeps what it has done.
  'use no memo';
  const [opener] = useState(createRowOpener);
  const [, goOn] = useReducer((count: number) => count + 1, 0);
  const opens = isOpen && threadId !== null && rows !== undefined;
  const opened = opens ? opener.open(threadId, rows) : { rows, isWhole: true };

  useEffect(() => {
    if (opened.isWhole) return;
    // What then has to be drawn is a whole thread, which may take no longer at a time than the opening.
    const timer = setTimeout(() => startTransition(goOn), 0);
    return () => clearTimeout(timer);
  });
  useEffect(() => () => opener.forget(), [opener, threadId, isOpen]);
  return opened.rows;
}
