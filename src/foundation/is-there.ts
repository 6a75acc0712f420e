import { useEffect, useRef } from 'react';

/** Whether the calling component is still drawn, for what comes back late. */
export function useIsThere() {
  const isThere = useRef(true);
  useEffect(() => {
    // In development the effect runs twice, so it takes back what its end has said.
    isThere.current = true;
    return () => void (isThere.current = false);
  }, []);
  return isThere;
}
