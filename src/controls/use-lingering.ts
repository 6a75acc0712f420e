import { useEffect, useState } from 'react';

/** A value that stays for so many milliseconds after it has gone, so that what shows it can leave with it. */
export function useLingeringValue<T>(value: T | null, ms: number): T | null {
  const [held, setHeld] = useState(value);
  if (value !== null && value !== held) setHeld(value);

  const isLeaving = value === null && held !== null;
  useEffect(() => {
    if (!isLeaving) return;
    const timer = setTimeout(() => setHeld(null), ms);
    return () => clearTimeout(timer);
  }, [isLeaving, ms]);
  return value ?? held;
}

/** Whether something holds, or did until so many milliseconds ago: time to fade out before it goes. */
export const useLingering = (holds: boolean, ms: number) => useLingeringValue(holds || null, ms) !== null;
