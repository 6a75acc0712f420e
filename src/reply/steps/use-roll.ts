import { useEffect, useState } from 'react';

import { firstRoll, LEAVE_SPREAD_MS, nextRoll, type Roll } from './roll';
import { LEAVE_MS } from './roll-motion';

/** By then the last piece has left. */
const GONE_MS = LEAVE_SPREAD_MS + LEAVE_MS + 40;

/** The present text in pieces, and for a moment after each change also the one before it. */
export function useRoll(text: string, tone: string, cutTo: number | null): Roll {
  const [roll, setRoll] = useState(() => firstRoll(text, tone));
  if (text !== roll.text || tone !== roll.tone) setRoll(nextRoll(roll, text, tone, cutTo));

  const { leaving } = roll;
  useEffect(() => {
    if (leaving.length === 0) return;
    const timer = setTimeout(() => setRoll((now) => ({ ...now, leaving: [] })), GONE_MS);
    return () => clearTimeout(timer);
  }, [leaving]);
  return roll;
}
