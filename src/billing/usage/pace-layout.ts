/*
 * Turns a pace into the geometry of its chart. The top of the scale is chosen first, from the
 * usage, the projection and the limit; two functions then map times to x and amounts to y, and the
 * paths, end points and label are all built with them. Nothing is kept between calls.
 */
import type { Pace } from './pace';
import { formatMessageCount } from './usage-formats';

export const PACE_HEIGHT = 136;
const INSET = 2;
const TOP = 20;
const PLOT_HEIGHT = 94;

const PERCENT_STEPS = [5, 10, 25, 50, 100];
const MESSAGE_STEPS = [1, 2, 5, 10];
/** So much of the scale stays free above what is shown. */
const HEADROOM = 1.15;

type Shown = Pick<Pace, 'countsMessages' | 'used' | 'limit' | 'projection'>;

/** The amount at the top of the scale. */
export function scaleTopOf({ countsMessages, used, limit, projection }: Shown): number {
  const peak = Math.max(used, projection?.amount ?? 0);
  if (peak >= limit) return limit;
  // The limit takes its place among the steps, since the first one that is high enough wins: with
  // a limit of 3 and a peak of 2, 2.3 is needed and the scale ends at 3, not at 5.
  const steps = countsMessages ? [...MESSAGE_STEPS, limit].sort((one, other) => one - other) : PERCENT_STEPS;
  return steps.find((step) => step >= HEADROOM * peak) ?? limit;
}

export function scaleLabelOf(top: number, { countsMessages, limit }: Pick<Pace, 'countsMessages' | 'limit'>): string {
  if (top === limit) return countsMessages ? 'message limit' : 'plan limit';
  return countsMessages ? formatMessageCount(top) : `${top}% of the plan`;
}

/** Where everything lies in a chart of that width. */
export function layOutPace(pace: Pace, now: number, width: number) {
  const { periodStart, domainEnd, line, projection, used } = pace;
  const top = scaleTopOf(pace);
  const right = width - INSET;
  const x = (t: number) => INSET + ((t - periodStart) / Math.max(1, domainEnd - periodStart)) * (right - INSET);
  // A plan of 0 messages has a top of 0, so the division is by at least 1.
  const y = (amount: number) => TOP + (1 - amount / Math.max(top, 1)) * PLOT_HEIGHT;

  const usage = line.map(({ t, amount }, place) => `${place === 0 ? 'M' : 'L'} ${x(t)} ${y(amount)}`).join(' ');
  const floor = y(0);
  return {
    left: INSET,
    right,
    floor,
    ceiling: y(top),
    topLabel: scaleLabelOf(top, pace),
    usage,
    wash: `${usage} L ${x(now)} ${floor} L ${x(periodStart)} ${floor} Z`,
    now: { x: x(now), y: y(used) },
    forecast: projection && { x: x(projection.t), y: y(projection.amount) },
  };
}
