import { useEffect } from 'react';

import { askBeforeClosing } from '@/platform/hold-page';
import { useSteadyCallback } from '@/platform/steady-callback';

/** For words and files of a screen that are nowhere else. A browser asks before they go with its page. */
export function useClosingGuard(wouldLose: () => boolean): void {
  const check = useSteadyCallback(wouldLose);
  useEffect(() => askBeforeClosing(check), [check]);
}
