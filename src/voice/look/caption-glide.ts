import { clamp } from '@/foundation/clamp';

/** The spring's rate, per second. */
export const GLIDE_OMEGA = 14;
/** In words. */
export const GLIDE_MAX_BEHIND = 6;

const LONGEST_STEP = 0.1;
const JUMPS_BACK_FROM = 0.5;
const THERE = 0.004;

/** Where the strip of captions stands, as the id of a word and a share of the way to the next. */
interface Glide {
  position: number;
  velocity: number;
  lastNow: number;
}

export const createGlide = (): Glide => ({ position: NaN, velocity: 0, lastNow: NaN });

export function resetGlide(glide: Glide): void {
  'worklet';
  glide.position = NaN;
  glide.velocity = 0;
  glide.lastNow = NaN;
}

/** Moves a glide by one frame towards a target that only goes forward, and gives the new position. */
export function stepGlide(glide: Glide, target: number, now: number, isReduced = false): number {
  'worklet';
  const { position, lastNow } = glide;
  const isFresh = Number.isNaN(position) || Number.isNaN(lastNow);
  if (isFresh || isReduced || position - target > JUMPS_BACK_FROM) {
    glide.position = target;
    glide.velocity = 0;
  } else {
    const from = Math.max(position, target - GLIDE_MAX_BEHIND);
    const passed = clamp((now - lastNow) / 1000, 0, LONGEST_STEP);
    const decay = Math.exp(-GLIDE_OMEGA * passed);
    const lead = glide.velocity + GLIDE_OMEGA * (from - target);
    const next = target + (from - target + lead * passed) * decay;
    glide.velocity = (glide.velocity - GLIDE_OMEGA * lead * passed) * decay;
    glide.position = Math.min(target, Math.max(from, next));
    if (Math.abs(target - glide.position) < THERE) {
      glide.position = target;
      glide.velocity = 0;
    }
  }
  glide.lastNow = now;
  return glide.position;
}
