import { useEffect } from 'react';

import { closeWithLock } from '@/app-state/closing-with-lock';

/** What was opened out of a thread lies over its page, so it would still be there to read once the lock has shut. */
export function useClosingWithLock(isShut: boolean): void {
  useEffect(() => {
    if (isShut) closeWithLock();
  }, [isShut]);
}
