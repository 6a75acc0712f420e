import { VIEW_BOX_HEIGHT, VIEW_BOX_WIDTH } from '@/controls/petals';

/** Lengths are in the drawing's units. Angles are those of a clock's hands: they grow from the top, clockwise. */
export const CENTER_X = VIEW_BOX_WIDTH / 2;
export const CENTER_Y = VIEW_BOX_HEIGHT / 2;

/** Of the circle on which the dots sit. */
export const RING_RADIUS = 49;
export const DOT_RADIUS = 10.5;

/** Corners of a drawn petal, and of the dot that it turns into. */
export const OUTLINE_POINTS = 48;

export type Point = readonly [x: number, y: number];

export function toRadians(degrees: number): number {
  'worklet';
  return (degrees * Math.PI) / 180;
}

/** The point at an angle and a distance from the mark's centre. */
export function polar(degrees: number, radius: number): Point {
  'worklet';
  const angle = toRadians(degrees);
  return [CENTER_X + radius * Math.sin(angle), CENTER_Y - radius * Math.cos(angle)];
}

/** The angle at which a point is seen from the mark's centre, from 0 up to 360. */
export const clockAngle = (x: number, y: number) =>
  ((Math.atan2(x - CENTER_X, CENTER_Y - y) * 180) / Math.PI + 360) % 360;
