import { useEffect, useState } from 'react';

import { LEAVE_MS } from './metrics';

/** A value that stays for a moment after it has gone, so that what shows it can leave with it. */
export function useLingeringValue<T>(value: T | null): T | null {
  const [held, setHeld] = useState(value);
  if (value !== null && value !== held) setHeld(value);

  const isGone = value === null;
  useEffect(() => {
    if (!isGone) return;
    const timer = setTimeout(() => setHeld(null), LEAVE_MS);
    return () => clearTimeout(timer);
  }, [isGone]);
  return value ?? held;
}
