import { useEffect, useState } from 'react';

import { describeConvexError } from '@/foundation/backend/errors';

import { LATE_MS } from './tell-when-late';

/** What to say on a page that waits too long for what it shows, which is most likely for a connection. */
export function useLateWords(isWaiting = true): string | null {
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(() => setIsLate(true), LATE_MS);
    return () => {
      clearTimeout(timer);
      setIsLate(false);
    };
  }, [isWaiting]);
  return isWaiting && isLate ? describeConvexError('connection lost') : null;
}
