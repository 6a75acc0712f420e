import { useEffect, useRef, useState } from 'react';

/** The last petal comes to rest shortly before. */
const TWIRL_MS = 2300;

export function useTwirl() {
  const [twirling, setTwirling] = useState(false);
  const end = useRef<ReturnType<typeof setTimeout> | null>(null);

  useEffect(
    () => () => {
      if (end.current) clearTimeout(end.current);
      end.current = null;
    },
    [],
  );

  /** Starts a twirl unless one is under way, and tells whether it did. */
  const twirl = () => {
    if (end.current) return false;
    end.current = setTimeout(() => {
      end.current = null;
      setTwirling(false);
    }, TWIRL_MS);
    setTwirling(true);
    return true;
  };

  return { twirling, twirl };
}
