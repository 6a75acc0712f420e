import { useEffect, useState } from 'react';

import { useLiveQuery } from '@/foundation/backend/live-query';
import { query } from '@/foundation/backend/reference';
import { number, record } from '@/foundation/readers';

/** Usage that counts more or less than usual for a time. Times are in milliseconds. */
interface UsageEvent {
  multiplier: number;
  startsAt: number;
  expiresAt: number;
}

const getActiveMultiplier = query('admin:getActiveMultiplier');

/** Timers may fire a little early. */
const MARGIN_MS = 50;
const LONGEST_WAIT = 2 ** 31 - 1;

function toEvent(answer: unknown): UsageEvent | null {
  const fields = record(answer) ?? {};
  const multiplier = number(fields.multiplier);
  if (multiplier === undefined) return null;
  return { multiplier, startsAt: number(fields.startsAt) || 0, expiresAt: number(fields.expiresAt) || Infinity };
}

/** The event that holds at this moment. It begins and ends without news from the backend. */
export function useUsageMultiplier(enabled = true): UsageEvent | null {
  const event = toEvent(useLiveQuery(getActiveMultiplier, enabled ? {} : null));
  const [now, setNow] = useState(Date.now);
  const hasEvent = event !== null;
  const { startsAt = 0, expiresAt = Infinity } = event ?? {};

  useEffect(() => {
    if (!hasEvent) return;
    let timer = setTimeout(follow, 0);
    function follow() {
      const time = Date.now();
      setNow(time);
      const change = Math.min(...[startsAt, expiresAt].filter((moment) => moment > time));
      if (change < Infinity) timer = setTimeout(follow, Math.min(change - time + MARGIN_MS, LONGEST_WAIT));
    }
    return () => clearTimeout(timer);
  }, [hasEvent, startsAt, expiresAt]);

  return event && now >= startsAt && now < expiresAt ? event : null;
}
