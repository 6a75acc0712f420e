import { createContext, use, useEffect, useState } from 'react';

import { whenIdle } from '@/platform/idle';

/** Set where a table may have thousands of cells, and nothing that is read already stands below it. */
export const RowsInStepsContext = createContext(false);

/** More at once would hold up the app. */
const CELLS = 300;

/** How many rows of a table to draw now. The others follow in the next idle moments. */
export function useRowsDrawn(rows: number, columns: number): number {
  const inSteps = use(RowsInStepsContext);
  const step = Math.ceil(CELLS / Math.max(1, columns));
  const [drawn, setDrawn] = useState(step);
  const isWhole = !inSteps || drawn >= rows;
  useEffect(() => (isWhole ? undefined : whenIdle(() => setDrawn(drawn + step))), [isWhole, drawn, step]);
  return isWhole ? rows : drawn;
}
