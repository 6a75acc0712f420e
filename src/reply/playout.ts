import { clamp } from '@/foundation/clamp';

/**
 * How fast the words of a reply appear. Text arrives in bursts; it is played out at the speed at which each burst lasts
 * until the next one is expected.
 */
interface Playout {
  /** In characters a second, moving towards `target`. */
  speed: number;
  target: number;
  /** The time between arrivals, smoothed. */
  gap: number | null;
  lastArrival: number | null;
}

const LEAST_SPEED = 24;
const GAP_MIN = 60;
const GAP_MAX = 1100;
const GAP_WEIGHT = 0.35;
const FIRST_GAP = 450;
/** A burst lasts a little longer than to the next one, so that the words don't halt before it. */
const STRETCH = 1.15;
const WINDOW_MIN = 140;
const WINDOW_MAX = 1000;
/** How soon the rest is out once no more text comes. */
const FINISH_MS = 320;
const SPEED_SETTLES_MS = 120;

export const createPlayout = (): Playout => ({ speed: 0, target: LEAST_SPEED, gap: null, lastArrival: null });

/** Takes note that text has arrived; `backlog` is how many characters are not shown yet. */
export function noteArrival(playout: Playout, now: number, backlog: number) {
  const { gap, lastArrival } = playout;
  if (lastArrival !== null) {
    const measured = clamp(now - lastArrival, GAP_MIN, GAP_MAX);
    playout.gap = gap === null ? measured : gap + (measured - gap) * GAP_WEIGHT;
  }
  playout.lastArrival = now;
  const window = clamp((playout.gap ?? FIRST_GAP) * STRETCH, WINDOW_MIN, WINDOW_MAX);
  playout.target = Math.max(LEAST_SPEED, (backlog * 1000) / window);
}

/** How many characters appear within `dt` milliseconds. `finishing`: no more text will come. */
export function advance(playout: Playout, dt: number, backlog: number, finishing: boolean): number {
  if (backlog <= 0 || dt <= 0) return 0;
  if (finishing) playout.target = Math.max(playout.target, (backlog * 1000) / FINISH_MS);
  playout.speed += (playout.target - playout.speed) * (1 - Math.exp(-dt / SPEED_SETTLES_MS));
  return Math.min(backlog, (Math.max(LEAST_SPEED, playout.speed) * dt) / 1000);
}
