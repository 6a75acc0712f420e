const ARRIVED_PX = 0.5;
/** In points per second. */
const ARRIVED_SPEED = 8;

export interface SpringState {
  at: number;
  /** In points per second. */
  speed: number;
}

/**
 * The exact step of a critically damped spring, the same whatever the length of the frame. Gives null when the spring
 * has arrived.
 */
export function followStep({ at, speed }: SpringState, end: number, seconds: number, rate: number): SpringState | null {
  'worklet';
  const distance = at - end;
  const decay = Math.exp(-rate * seconds);
  const lean = (speed + rate * distance) * seconds;
  let nextDistance = (distance + lean) * decay;
  let nextSpeed = (speed - rate * lean) * decay;
  if (distance * nextDistance < 0) {
    nextDistance = 0;
    nextSpeed = 0;
  }
  if (!Number.isFinite(nextDistance) || !Number.isFinite(nextSpeed)) return null;
  if (Math.abs(nextDistance) < ARRIVED_PX && Math.abs(nextSpeed) < ARRIVED_SPEED) return null;
  return { at: end + nextDistance, speed: nextSpeed };
}
