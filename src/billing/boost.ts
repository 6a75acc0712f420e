import { query } from '@/foundation/backend/reference';
import { personal, createPref } from '@/foundation/prefs';

/** For a while, limits are raised. Times are in milliseconds. */
export interface Boost extends BoostWindow {
  id: string;
  /** It reaches the free plan too. */
  appliesToTolvi: boolean;
  /** By how much the limits are multiplied. */
  boost: number;
  /** Blank for the usual one. */
  headline: string;
  subtext: string | null;
}

interface BoostWindow {
  /** Null when it has begun already. */
  startsAt: number | null;
  /** Null when it has no end. */
  endsAt: number | null;
}

export const boostQuery = query('usageLimits:boost');

/** The boost whose sheet was opened last. */
export const seenBoostPref = personal(createPref('limits.boost-seen', '', (id) => id !== ''));

/** Timers take no longer wait than this. */
export const MAX_TIMER_MS = 2 ** 31 - 1;

const HOUR_MS = 3_600_000;

export type BoostPhase = 'scheduled' | 'live' | 'ended';

export function boostPhase({ startsAt, endsAt }: BoostWindow, now: number): BoostPhase {
  if (startsAt !== null && now < startsAt) return 'scheduled';
  return endsAt === null || now < endsAt ? 'live' : 'ended';
}

export const msUntil = (time: number, now: number) => (time - now > 0 ? time - now : 0);

/** How long the boost stays in its phase, or null when nothing more comes. */
export function msToNextBoundary({ startsAt, endsAt }: BoostWindow, now: number): number | null {
  const ahead = [startsAt, endsAt].flatMap((time) => (time !== null && time > now ? [time - now] : []));
  return ahead.length > 0 ? Math.min(...ahead, MAX_TIMER_MS) : null;
}

/** How often a countdown changes. */
export const countdownTickMs = (left: number) => (left > HOUR_MS ? 60_000 : 1000);

export function formatCountdown(ms: number): string {
  const total = Number.isFinite(ms) && ms > 0 ? Math.floor(ms / 1000) : 0;
  const days = Math.floor(total / 86_400);
  const hours = Math.floor((total % 86_400) / 3600);
  const minutes = Math.floor((total % 3600) / 60);
  const seconds = total % 60;
  if (days > 0) return `${days}d ${hours}h`;
  if (hours > 0) return minutes > 0 ? `${hours}h ${minutes}m` : `${hours}h`;
  return minutes > 0 ? `${minutes}m ${String(seconds).padStart(2, '0')}s` : `${seconds}s`;
}

export const boostTimeLeft = (msLeft: number | null) => (msLeft === null ? null : `${formatCountdown(msLeft)} left`);

/** Such as "1.5×". */
export const formatBoost = (factor: number) =>
  `${Number.isFinite(factor) && factor > 0 ? Math.round(factor * 100) / 100 : 1}×`;

export const boostReaches = ({ appliesToTolvi }: Pick<Boost, 'appliesToTolvi'>, isPaid: boolean) => isPaid || appliesToTolvi;
