/** What moves the mark runs on the UI thread, and once on the script thread for its first frame. */

const NEAR = 1e-5;
const FLAT = 1e-6;
const TOO_FAR = 1e-4;

/** The timing function that CSS calls `cubic-bezier`. */
export function cubicBezier(x1: number, y1: number, x2: number, y2: number): (x: number) => number {
  const [ax, bx, cx] = coefficients(x1, x2);
  const [ay, by, cy] = coefficients(y1, y2);

  return (x) => {
    'worklet';
    if (x <= 0) return 0;
    if (x >= 1) return 1;
    let t = x;
    for (let step = 0; step < 6; step++) {
      const off = ((ax * t + bx) * t + cx) * t - x;
      const slope = (3 * ax * t + 2 * bx) * t + cx;
      if (Math.abs(off) < NEAR || Math.abs(slope) < FLAT) break;
      t -= off / slope;
    }
    if (Math.abs(((ax * t + bx) * t + cx) * t - x) > TOO_FAR) {
      let low = 0;
      let high = 1;
      t = x;
      for (let step = 0; step < 30; step++) {
        if (((ax * t + bx) * t + cx) * t > x) high = t;
        else low = t;
        t = (low + high) / 2;
      }
    }
    return ((ay * t + by) * t + cy) * t;
  };
}

/** Of the curve from 0 to 1 along one axis, as a polynomial without its constant. */
function coefficients(first: number, second: number) {
  const c = 3 * first;
  const b = 3 * (second - first) - c;
  return [1 - c - b, b, c] as const;
}
