import { useEffect, useState } from 'react';

/** Whether something holds, or did until so many milliseconds ago: time to fade out before it goes. */
export function useLingering(holds: boolean, ms: number): boolean {
  const [lingers, setLingers] = useState(holds);
  if (holds && !lingers) setLingers(true);
  useEffect(() => {
    if (holds) return;
    const timer = setTimeout(() => setLingers(false), ms);
    return () => clearTimeout(timer);
  }, [holds, ms]);
  return holds || lingers;
}
