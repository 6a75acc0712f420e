import { useEffect, useState } from 'react';

/** A shorter wait is not worth a placeholder. */
const PATIENCE_MS = 200;
/** A placeholder doesn't flash by. */
const LEAST_SHOWN_MS = 500;

/** Whether a placeholder stands for what is loading. */
export function useLoadingGate(isLoading: boolean): boolean {
  /** When the placeholder came. */
  const [shownAt, setShownAt] = useState<number | null>(null);

  useEffect(() => {
    if (isLoading === (shownAt !== null)) return;
    const change = () => setShownAt(isLoading ? performance.now() : null);
    const wait = shownAt === null ? PATIENCE_MS : shownAt + LEAST_SHOWN_MS - performance.now();
    const timer = setTimeout(change, Math.max(0, wait));
    return () => clearTimeout(timer);
  }, [isLoading, shownAt]);

  return shownAt !== null;
}
