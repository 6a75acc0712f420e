import { clamp } from '@/foundation/clamp';

import { partsOf } from '../money';
import type { PlanAllowance } from '../plans/standing';
import { DAY_MS, readPeriodWindow } from './periods';
import { formatMessageCount, formatPlanPct, formatShortDay } from './usage-formats';
import { knownSince, rowPlanCost, type UsageRow } from './usage-row';

/** How much was used at a time, in messages or in percent of the plan. */
interface PacePoint {
  t: number;
  amount: number;
}

/** How fast the allowance goes. Times are in milliseconds. */
export interface Pace {
  periodStart: number;
  /** Until when the chart shows. */
  domainEnd: number;
  hasReset: boolean;
  countsMessages: boolean;
  used: number;
  limit: number;
  line: PacePoint[];
  /** Where it leads. */
  projection: PacePoint | null;
  verdict: string;
}

const RECENT_MS = 3 * DAY_MS;
/** So that what comes to six messages isn't called seven. */
const ROUNDING = 1e-6;

/** The backend knows how much is used; the requests only tell when. */
export function buildPace(rows: readonly UsageRow[], allowance: PlanAllowance, now: number): Pace {
  const { start, resetAt } = readPeriodWindow(allowance, now);
  const countsMessages = allowance.kind === 'messages';
  const limit = countsMessages ? allowance.included : 100;
  const used = countsMessages ? allowance.used : clamp(100 - allowance.remainingPct, 0, 100);
  // A record that is not up to date may name a reset that is over.
  const domainEnd = resetAt === null ? now + (now - start) / 4 : Math.max(resetAt, now);

  const averageRate = now > start ? used / (now - start) : 0;
  const knownFrom = knownSince(rows, start);
  const line = drawLine({ rows, start, now, countsMessages, used, limit, before: averageRate * (knownFrom - start) });
  const recentRate = knownFrom > start ? 0 : recentRateOf(line, start, now, used);
  const rate = recentRate > 0 ? recentRate : averageRate;

  const outlook = (): Pick<Pace, 'projection' | 'verdict'> => {
    if (used >= limit) return { projection: null, verdict: "You've reached the limit for this period." };
    if (rate <= 0) return { projection: null, verdict: countsMessages ? 'No messages used lately.' : 'No spend lately.' };
    const runsOutAt = now + (limit - used) / rate;
    if (runsOutAt <= domainEnd) {
      const verdict = `Out around ${formatShortDay(runsOutAt)} at this pace.`;
      return { projection: { t: runsOutAt, amount: limit }, verdict };
    }
    const amount = Math.min(limit, used + rate * (domainEnd - now));
    const words = countsMessages ? formatMessageCount(Math.ceil(amount - ROUNDING)) : formatPlanPct(amount);
    const verdict = resetAt === null ? 'Well under the limit.' : `On track to use ${words} by the reset.`;
    return { projection: { t: domainEnd, amount }, verdict };
  };
  const hasReset = resetAt !== null;
  return { periodStart: start, domainEnd, hasReset, countsMessages, used, limit, line, ...outlook() };
}

interface LineInput extends Pick<Pace, 'countsMessages' | 'used' | 'limit'> {
  rows: readonly UsageRow[];
  start: number;
  now: number;
  /** What was used before the first known request. */
  before: number;
}

/** The requests give the line its shape, and the backend's figure its height. */
function drawLine({ rows, start, now, countsMessages, used, limit, before }: LineInput): PacePoint[] {
  const steps = rows
    .flatMap((row) => {
      const t = row.createdAt;
      if (t === null || t < start || t > now) return [];
      return [{ t, cost: countsMessages ? 1 : partsOf(rowPlanCost(row)) }];
    })
    .sort((one, other) => one.t - other.t);
  const total = steps.reduce((sum, { cost }) => sum + cost, 0);
  let soFar = 0;
  const points = steps.map(({ t, cost }) => {
    soFar += cost;
    const share = total > 0 ? soFar / total : 0;
    return { t, amount: clamp(before + (used - before) * share, 0, limit) };
  });
  return [{ t: start, amount: 0 }, ...points, { t: now, amount: used }];
}

function recentRateOf(line: readonly PacePoint[], start: number, now: number, used: number): number {
  const since = Math.max(start, now - RECENT_MS);
  const amount = line.findLast(({ t }) => t <= since)?.amount ?? 0;
  return now > since ? (used - amount) / (now - since) : 0;
}
