import { useEffect, useState } from 'react';

/** The old thing has faded by then. */
const GONE_MS = 180;

interface Swap<Room> {
  shown: string;
  /** What was shown before, and the room that it had. */
  leaving: { shown: string; room: Room } | null;
  /** How often it has changed. */
  count: number;
}

/** What is shown, and for a moment after each change also what was shown before. `still` leaves the latter out. */
export function useSwap<Room>(shown: string, room: Room, still: boolean): Swap<Room> {
  const [swap, setSwap] = useState<Swap<Room>>({ shown, leaving: null, count: 0 });
  if (shown !== swap.shown) {
    setSwap({ shown, leaving: still ? null : { shown: swap.shown, room }, count: swap.count + 1 });
  }

  const { leaving } = swap;
  useEffect(() => {
    if (!leaving) return;
    const timer = setTimeout(() => setSwap((now) => ({ ...now, leaving: null })), GONE_MS);
    return () => clearTimeout(timer);
  }, [leaving]);

  return swap;
}
