interface Point {
  x: number;
  y: number;
}

/** Where a finger was, and when, in milliseconds. */
export type Track = readonly (Point & { time: number })[];

/** The finger's last moves count for a throw. */
const THROW_MS = 120;
const FRAME_MS = 16;

export function trackTo(track: Track, { x, y }: Point, time = performance.now()): Track {
  'worklet';
  return [...track.filter((point) => time - point.time <= THROW_MS), { x, y, time }];
}

/** How fast a finger was that is lifted now, in points a second. One that has rested throws nothing. */
export function throwSpeed(track: Track, now = performance.now()): Point {
  'worklet';
  const recent = track.filter((point) => now - point.time <= THROW_MS);
  const [from, to] = [recent[0], recent.at(-1)];
  if (!from || !to) return { x: 0, y: 0 };
  // After a stall many moves come at once.
  const seconds = Math.max(to.time - from.time, FRAME_MS) / 1000;
  return { x: (to.x - from.x) / seconds, y: (to.y - from.y) / seconds };
}
