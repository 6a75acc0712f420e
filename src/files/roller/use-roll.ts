import { useEffect, useRef, useState } from 'react';

import { createRollBook, rollRows, takeTail, type BodyTail, type RollBook, type Row } from './roll-book';
import type { RowMaker } from './roller-rows';

export interface Roll {
  rows: readonly Row[];
  total: number;
  start: number;
}

const EMPTY: Roll = { rows: [], total: 0, start: 0 };

/** Keeps the rows of a growing text, also when its end is no longer followed. */
export function useRoll(tail: BodyTail | null | undefined, visible: number, expand: RowMaker): Roll {
  const book = useRef<RollBook>(null);
  const [roll, setRoll] = useState(EMPTY);
  useEffect(() => {
    if (!tail) return;
    const kept = book.current ?? createRollBook();
    book.current = kept;
    const before = kept.total;
    takeTail(kept, tail, visible, expand);
    // The book takes each line once, in the order in which they come.
    if (kept.total !== before) setRoll({ rows: rollRows(kept), total: kept.total, start: kept.start });
  }, [tail, visible, expand]);
  return roll;
}
