/*
 * Turns slices with their shares into ring segments, and finds the segment under a point. Both
 * work with angles clockwise from straight up, so a hit test can compare directly with the stored
 * start and end.
 */
import { MARK_GAP } from './chart-model';
import { slicePath } from './paths';
import type { Slice } from './slices';

export interface PieLayout {
  cx: number;
  cy: number;
  outer: number;
  inner: number;
  /** For a name in the hole. */
  nameRoom: number;
  slices: readonly PieSlice[];
}

/** Angles go clockwise from straight up. */
interface PieSlice {
  key: string;
  color: string;
  d: string;
  start: number;
  end: number;
}

/** How far outside the ring a finger still hits it. */
const REACH = 4;
const TURN = 2 * Math.PI;

export function layoutPie(slices: readonly Slice[], side: number): PieLayout {
  const ring = { cx: side / 2, cy: side / 2, outer: side * 0.49, inner: side * 0.31 };
  const gap = slices.length > 1 ? MARK_GAP : 0;
  let share = 0;
  return {
    ...ring,
    nameRoom: ring.inner * 1.6,
    slices: slices.map(({ key, color, share: own }) => {
      // Each slice starts where the last ended: shares of 0.25 and 0.5 give 0 to π/2 and π/2 to
      // 3π/2.
      const start = share * TURN;
      share += own;
      const end = share * TURN;
      return { key, color, start, end, d: slicePath(ring, start, end, gap) };
    }),
  };
}

export function sliceAt({ cx, cy, inner, outer, slices }: PieLayout, x: number, y: number): number | null {
  const distance = Math.hypot(x - cx, y - cy);
  if (distance < inner || distance > outer + REACH) return null;
  // Swapped arguments measure from straight up. Points on the left come out negative, so −π/2
  // becomes 3π/2.
  const angle = (Math.atan2(x - cx, cy - y) + TURN) % TURN;
  const index = slices.findIndex(({ start, end }) => start <= angle && angle < end);
  return index < 0 ? null : index;
}
