/*
 * Reads the boost from the backend and works out its phase and the time left from a clock that
 * ticks only when one of them can change. The same helper gives the time left for display and for
 * planning the next tick, so the two agree.
 */
import { useLiveQuery } from '@/foundation/backend/live-query';

import { boostPhase, boostQuery, countdownTickMs, msToNextBoundary, msUntil, type Boost, type BoostPhase } from './boost';
import { useNow } from './use-now';

export interface BoostState {
  boost: Boost | null;
  phase: BoostPhase | null;
  /** To the end while it is live, to the start before. */
  msLeft: number | null;
}

const NONE: BoostState = { boost: null, phase: null, msLeft: null };

/** Raised limits, now or soon. With `countdown` the time left is kept up to date as well. */
export function useBoost({ countdown = true } = {}): BoostState {
  const answer = useLiveQuery(boostQuery, {});
  const boost = answer instanceof Error ? null : ((answer ?? null) as Boost | null);
  // The key names the boost and its times, so a new or moved boost makes the clock read the time
  // anew.
  const now = useNow(
    (time) => (boost ? untilChange(boost, time, countdown) : null),
    boost ? `${boost.id}:${boost.startsAt}:${boost.endsAt}` : '',
  );
  if (!boost) return NONE;
  const phase = boostPhase(boost, now);
  return { boost, phase, msLeft: timeLeft(boost, phase, now) };
}

function timeLeft({ startsAt, endsAt }: Boost, phase: BoostPhase, now: number): number | null {
  const next = phase === 'live' ? endsAt : phase === 'scheduled' ? startsAt : null;
  return next === null ? null : msUntil(next, now);
}

function untilChange(boost: Boost, now: number, countdown: boolean): number | null {
  const boundary = msToNextBoundary(boost, now);
  const left = countdown ? timeLeft(boost, boostPhase(boost, now), now) : null;
  if (left === null) return boundary;
  const tick = countdownTickMs(left);
  // Wakes when the time left reaches a whole tick: with 90,500 ms left and a tick of 1000, after
  // 500 ms. On an exact multiple the remainder is 0, which would wake at once, so a full tick is
  // taken. A nearer boundary comes first.
  return Math.min(left % tick || tick, boundary ?? Infinity);
}
