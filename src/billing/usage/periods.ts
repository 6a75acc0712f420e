import { startOfDay } from '@/foundation/thread-dates';

import type { PlanAllowance } from '../plans/standing';

export const DAY_MS = 86_400_000;
const WEEK_MS = 7 * DAY_MS;

const LENGTHS = new Map([
  ['minute', 60_000],
  ['hour', 3_600_000],
  ['day', DAY_MS],
  ['week', WEEK_MS],
  ['month', 30 * DAY_MS],
  ['year', 365 * DAY_MS],
]);

/** When the allowance's current period began, and when the next one begins. */
export function readPeriodWindow(allowance: PlanAllowance, now: number): { start: number; resetAt: number | null } {
  const { kind, interval, nextResetAt } = allowance;
  // The backend may leave it out.
  const resetAt = nextResetAt ?? null;
  const length = LENGTHS.get(interval ?? '') ?? (kind === 'messages' ? DAY_MS : WEEK_MS);
  return { start: (resetAt ?? now) - length, resetAt };
}

/** Weeks begin on Monday. */
export const startOfWeek = (time: number): number => startOfDay(time, -((new Date(time).getDay() + 6) % 7));
