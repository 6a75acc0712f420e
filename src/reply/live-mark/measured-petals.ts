import { PETALS } from '@/controls/petals';

import { CENTER_X, CENTER_Y, clockAngle, DOT_RADIUS, OUTLINE_POINTS, toRadians } from './geometry';
import { areaOf, evenPoints, outlinePoints } from './outline';

/** A petal of the mark, as its motion needs it. */
export interface Petal {
  /** Where its centre lies as seen from the mark's: above −15 and up to 345 degrees. */
  angle: number;
  radius: number;
  /** Its corners around its centre, x and y in turn, from its tip on. */
  outline: readonly number[];
  /** The dot that it turns into, with the same number of corners, in the same order and the same way round. */
  dot: readonly number[];
  /** The nearest hour of a clock. */
  clock: number;
  /** The angle of its dot on the ring. */
  slot: number;
  /** Which of the eight dots it turns into. */
  group: number;
  /** It lies under the other petal of its dot, and need not be drawn on the ring. */
  hidden: boolean;
  /** The means of all petals that turn into the same dot. */
  pairAngle: number;
  pairRadius: number;
}

const SAMPLES = 600;
const DOTS = 8;
const DOT_STEP = 360 / DOTS;
/** The dot for each hour: the petals between the quarters share one. */
const GROUPS = [0, 1, 1, 2, 3, 3, 4, 5, 5, 6, 7, 7] as const;

function measurePetal(path: string): Omit<Petal, 'pairAngle' | 'pairRadius'> {
  const points = evenPoints(outlinePoints(path), SAMPLES);
  const { area, x, y } = areaOf(points);
  const seen = clockAngle(x, y);
  // The petal at the top leans a little to the left.
  const angle = seen > 345 ? seen - 360 : seen;
  const outward = toRadians(angle - 90);

  const reach = points.map(([px, py]) => (px - x) * Math.cos(outward) + (py - y) * Math.sin(outward));
  const tip = reach.indexOf(Math.max(...reach));
  const turn = ((area < 0 ? -1 : 1) * 2 * Math.PI) / OUTLINE_POINTS;
  const corners = Array.from({ length: OUTLINE_POINTS }, (_, index) => index);

  const clock = (Math.round(angle / 30) + 12) % 12;
  const group = GROUPS[clock]!;
  return {
    angle,
    radius: Math.hypot(x - CENTER_X, y - CENTER_Y),
    outline: corners.flatMap((index) => {
      const [px, py] = points[(tip + Math.round((index * SAMPLES) / OUTLINE_POINTS)) % SAMPLES]!;
      return [px - x, py - y];
    }),
    dot: corners.flatMap((index) => [
      DOT_RADIUS * Math.cos(outward + turn * index),
      DOT_RADIUS * Math.sin(outward + turn * index),
    ]),
    clock,
    slot: (group + 1) * DOT_STEP,
    group,
    hidden: clock % 3 === 2,
  };
}

const mean = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;

export function measurePetals(paths: readonly string[]): Petal[] {
  const petals = paths.map(measurePetal);
  return petals.map((petal) => {
    const pair = petals.filter(({ group }) => group === petal.group);
    return {
      ...petal,
      pairAngle: mean(pair.map(({ angle }) => angle)),
      pairRadius: mean(pair.map(({ radius }) => radius)),
    };
  });
}

export const KORVU_PETALS: readonly Petal[] = measurePetals(PETALS);
