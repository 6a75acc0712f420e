import { useEffect, useState } from 'react';

/** Whether a sheet or a page has come in. One that doesn't say so counts as in after so many milliseconds. */
export function useLanded(patience: number, visible = true) {
  const [isIn, setIsIn] = useState(false);
  if (!visible && isIn) setIsIn(false);
  useEffect(() => {
    if (!visible) return;
    const timer = setTimeout(() => setIsIn(true), patience);
    return () => clearTimeout(timer);
  }, [patience, visible]);
  return { landed: visible && isIn, land: () => setIsIn(true) };
}
