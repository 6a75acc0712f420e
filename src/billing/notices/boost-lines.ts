import { clamp } from '@/foundation/clamp';

import { formatBoost, type Boost } from '../boost';

/** From then on a weekday could be mistaken. */
const DATED_FROM_MS = 6 * 24 * 3_600_000;

export const boostTitle = ({ headline, boost }: Pick<Boost, 'headline' | 'boost'>): string =>
  headline.trim() || `Limits are boosted ${formatBoost(boost)} ✨`;

/** Such as "Until Fri 5:00 PM". */
export function boostUntilLine(endsAt: number | null, now: number): string | null {
  if (endsAt === null) return null;
  const day = endsAt - now >= DATED_FROM_MS ? ({ month: 'short', day: 'numeric' } as const) : ({ weekday: 'short' } as const);
  return `Until ${new Date(endsAt).toLocaleString(undefined, { ...day, hour: 'numeric', minute: '2-digit' })}`;
}

/** How much of the boost is still to come, from 0 to 1. */
export function boostRemainingShare(
  { startsAt, endsAt }: Pick<Boost, 'startsAt' | 'endsAt'>,
  msLeft: number | null,
): number | null {
  if (startsAt === null || endsAt === null || msLeft === null || endsAt <= startsAt) return null;
  return clamp(msLeft / (endsAt - startsAt), 0, 1);
}
