import { useNow } from '@/billing/use-now';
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

function toEvent(answer: unknown): UsageEvent | null {
  const fields = record(answer) ?? {};
  const multiplier = number(fields.multiplier);
  if (multiplier === undefined) return null;
  return { multiplier, startsAt: number(fields.startsAt) || 0, expiresAt: number(fields.expiresAt) || Infinity };
}

/** The event that holds at this moment. It begins and ends without news from the backend. */
export function useUsageMultiplier(enabled = true): UsageEvent | null {
  const event = toEvent(useLiveQuery(getActiveMultiplier, enabled ? {} : null));
  const now = useNow((time) => event && untilChange(event, time), event ? `${event.startsAt}:${event.expiresAt}` : '');
  return event && now >= event.startsAt && now < event.expiresAt ? event : null;
}

function untilChange({ startsAt, expiresAt }: UsageEvent, now: number): number | null {
  const change = Math.min(...[startsAt, expiresAt].filter((moment) => moment > now));
  return change < Infinity ? change - now : null;
}
