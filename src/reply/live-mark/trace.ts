import { DOT_RADIUS, polar, toRadians } from './geometry';
import { KORVU_PETALS, type Petal } from './measured-petals';
import type { Pose } from './poses';

/** A mix from here on is drawn as a true circle. */
const ROUND_FROM = 0.999;
const HALF_CIRCLE = `a${DOT_RADIUS} ${DOT_RADIUS} 0 1 0`;
/** A circle from its leftmost point on. It runs the way of all petals: those on top of each other cut no holes. */
const ARCS = `${HALF_CIRCLE} ${2 * DOT_RADIUS} 0${HALF_CIRCLE} ${-2 * DOT_RADIUS} 0Z`;

/** Lengths are written to hundredths, which keeps paths short. */
function toHundredths(value: number): number {
  'worklet';
  return Math.round(value * 100) / 100;
}

function tracePetal({ angle, outline, dot }: Petal, { turn, radius, mix }: Pose): string {
  'worklet';
  const [x, y] = polar(angle + turn, radius);
  if (mix >= ROUND_FROM) return `M${toHundredths(x - DOT_RADIUS)} ${toHundredths(y)}${ARCS}`;

  // This runs thousands of times a frame, so it counts in hundredths from the start and calls nothing of its own.
  const cos = 100 * Math.cos(toRadians(turn));
  const sin = 100 * Math.sin(toRadians(turn));
  const left = 100 * x;
  const top = 100 * y;
  let path = '';
  for (let at = 0; at < outline.length; at += 2) {
    const ownX = outline[at]!;
    const ownY = outline[at + 1]!;
    const dx = ownX + (dot[at]! - ownX) * mix;
    const dy = ownY + (dot[at + 1]! - ownY) * mix;
    const right = Math.round(left + dx * cos - dy * sin) / 100;
    const down = Math.round(top + dx * sin + dy * cos) / 100;
    path += `${at === 0 ? 'M' : 'L'}${right} ${down}`;
  }
  return `${path}Z`;
}

/** The path of all petals in these poses. On the ring one petal of each pair is enough. */
export function trace(poses: readonly Pose[], isLooping: boolean): string {
  'worklet';
  let path = '';
  for (let index = 0; index < poses.length; index++) {
    const petal = KORVU_PETALS[index]!;
    if (!isLooping || !petal.hidden) path += tracePetal(petal, poses[index]!);
  }
  return path;
}
