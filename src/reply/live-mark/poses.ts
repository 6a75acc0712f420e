import { clamp } from '@/foundation/clamp';
import { lerp } from '@/foundation/lerp';

import { cubicBezier } from './easing';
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

const easeHop = cubicBezier(0.4, 0, 0.2, 1);
const easeSpin = cubicBezier(0.42, 0, 0.35, 1);
const easeFuse = cubicBezier(0.45, 0, 0.25, 1);
const easeCondense = cubicBezier(0.5, 0, 0.3, 1);
const easeBack = cubicBezier(0.45, 0, 0.15, 1);
const easeBloom = cubicBezier(0.3, 0, 0.2, 1);

/** In its place in the mark. */
export function atRest({ radius }: Petal): Pose {
  'worklet';
  return { turn: 0, radius, mix: 0 };
}

/** As a dot in its place on the ring. */
export function onRing({ slot, angle }: Petal): Pose {
  'worklet';
  return { turn: slot - angle, radius: RING_RADIUS, mix: 1 };
}

/**
 * On the way from the mark to the ring. The petals of a pair close onto each other, while all turn clockwise and sink a
 * little, and each condenses into its dot.
 */
export function korvuPose(petal: Petal, progress: number): Pose {
  'worklet';
  const { angle, radius, pairAngle, pairRadius, slot } = petal;
  const spin = easeSpin(progress);
  const apart = 1 - easeFuse(clamp((progress - 0.04) / 0.5));
  return {
    turn: lerp(pairAngle, slot, spin) + (angle - pairAngle) * apart - angle,
    radius: lerp(pairRadius, RING_RADIUS, spin) + (radius - pairRadius) * apart - DIP * Math.sin(Math.PI * spin),
    mix: easeCondense(clamp((progress - 0.06) / 0.7)),
  };
}

/** On the way between any two poses: its shape changes early on the way to the dots, and late on the way back. */
export function tweenPose(from: Pose, to: Pose, progress: number, toDots: boolean): Pose {
  'worklet';
  const travel = toDots ? easeSpin(progress) : easeBack(progress);
  const form = toDots ? easeCondense(clamp(progress / 0.8)) : easeBloom(clamp((progress - 0.2) / 0.8));
  const sweep = Math.min(Math.abs(to.turn - from.turn) / 90, 2);
  const dip = toDots ? DIP : DIP / 4;
  return {
    turn: lerp(from.turn, to.turn, travel),
    radius: lerp(from.radius, to.radius, travel) - dip * sweep * Math.sin(Math.PI * travel),
    mix: lerp(from.mix, to.mix, form),
  };
}

/**
 * On the ring, so long after a round began. After a rest every dot slides straight to the place that is a quarter
 * further, so that each round ends as it began.
 */
export function loopPose({ slot, angle }: Petal, elapsed: number): Pose {
  'worklet';
  const within = ((elapsed % QUARTER_MS) + QUARTER_MS) % QUARTER_MS;
  const hop = easeHop((within - HOLD_MS) / HOP_MS);
  return {
    turn: slot - angle + (Math.atan2(hop, 1 - hop) * 180) / Math.PI,
    radius: RING_RADIUS * Math.hypot(hop, 1 - hop),
    mix: 1,
  };
}

/** A petal's reach from its centre, and how far its outline moves when it becomes a dot. */
const PETAL_REACH = 40;
const MIX_TRAVEL = 25;

/** About how far a petal's outline moves between two poses. */
export function travelBetween({ angle }: Petal, from: Pose, to: Pose): number {
  'worklet';
  const [fromX, fromY] = polar(angle + from.turn, from.radius);
  const [toX, toY] = polar(angle + to.turn, to.radius);
  const reach = lerp(PETAL_REACH, DOT_RADIUS, (from.mix + to.mix) / 2);
  return (
    Math.hypot(toX - fromX, toY - fromY) +
    toRadians(Math.abs(to.turn - from.turn)) * reach * 0.5 +
    Math.abs(to.mix - from.mix) * MIX_TRAVEL
  );
}
