import { clamp, cubicBezier, lerp } from './easing';
import { DOT_RADIUS, polar, RING_RADIUS, toRadians } from './geometry';
import type { Petal } from './measured-petals';

/** Where and how a petal stands at one moment. */
export interface Pose {
  /** Degrees by which it has turned around the mark's centre, and about its own. */
  turn: number;
  /** From the mark's centre to its own. */
  radius: number;
  /** 0 is the petal, 1 the dot that it turns into. */
  mix: number;
}

/** One round of the ring: a rest, then a hop. */
export const QUARTER_MS = 1200;
export const HOLD_MS = 240;
const HOP_MS = QUARTER_MS - HOLD_MS;

/** One petal's way into the ring, and its way back. */
export const TO_DOTS_MS = 700;
export const TO_LOGO_MS = 680;
/** The ring's first hop begins so soon after the petals have set out. */
export const HOP_DELAY_MS = 60;
/** Each petal starts so much later than the one before it. */
export const STAGGER_MS = 8;

/** How far petals sink towards the centre in the middle of a spin. */
const DIP = 4;
/** A hop leads over the place of the next dot to the one behind it. */
const HOP_DEGREES = 90;

const easeHop = cubicBezier(0.4, 0, 0.2, 1);
const easeSpin = cubicBezier(0.42, 0, 0.35, 1);
const easeFuse = cubicBezier(0.45, 0, 0.25, 1);
const easeCondense = cubicBezier(0.5, 0, 0.3, 1);
const easeBack = cubicBezier(0.45, 0, 0.15, 1);
const easeBloom = cubicBezier(0.3, 0, 0.2, 1);
