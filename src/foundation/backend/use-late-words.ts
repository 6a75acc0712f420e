import { useConvex } from 'convex/react';
import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';

import { describeConvexError } from './errors';
import { connectionOf, followConnection } from './line';

/** A page that waits longer may be without a connection. */
export const LATE_MS = 6000;

/** What to say on a page that has waited long for what it shows: nothing, unless it is the connection that is missing. */
export function useLateWords(isWaiting = true): string | null {
  const client = useConvex();
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    if (!isWaiting) return;
    const timer = setTimeout(() => setIsLate(true), LATE_MS);
    return () => {
      clearTimeout(timer);
      setIsLate(false);
    };
  }, [isWaiting]);

  const follow = useCallback((changed: () => void) => followConnection(client, changed), [client]);
  const isLost = useSyncExternalStore(follow, () => connectionOf(client) === 'lost');
  return isWaiting && isLate && isLost ? describeConvexError('connection lost') : null;
}
