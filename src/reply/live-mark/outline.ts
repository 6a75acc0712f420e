import { onCurve } from '@/controls/petal-boxes';

import type { Point } from './geometry';

const TOKENS = /[MCLZ]|-?(?:\d+\.?\d*|\.\d+)(?:e-?\d+)?/gi;
const CURVE_POINTS = 48;

/** The corners of an outline given as path text, its curves in small steps. Only absolute commands draw. */
export function outlinePoints(path: string): Point[] {
  const tokens = path.match(TOKENS) ?? [];
  const points: Point[] = [];
  let [x, y] = [0, 0];
  for (let at = 0; at < tokens.length; at++) {
    const command = tokens[at];
    const size = command === 'C' ? 6 : command === 'M' || command === 'L' ? 2 : 0;
    if (size === 0) continue;
    const along = tokens.slice(at + 1, at + 1 + size).map(Number);
    const [toX = 0, toY = 0] = along.slice(-2);
    if (size === 2) {
      points.push([toX, toY]);
    } else {
      const [x1 = 0, y1 = 0, x2 = 0, y2 = 0] = along;
      for (let step = 1; step <= CURVE_POINTS; step++) {
        const t = step / CURVE_POINTS;
        points.push([onCurve(x, x1, x2, toX, t), onCurve(y, y1, y2, toY, t)]);
      }
    }
    [x, y] = [toX, toY];
    at += size;
  }
  return points;
}

/** So many points at equal distances around a closed outline, from its first corner on. */
export function evenPoints(corners: readonly Point[], count: number): Point[] {
  const sides = corners.map(([x, y], index) => {
    const [nextX, nextY] = corners[(index + 1) % corners.length]!;
    return { x, y, dx: nextX - x, dy: nextY - y, length: Math.hypot(nextX - x, nextY - y) };
  });
  const perimeter = sides.reduce((sum, { length }) => sum + length, 0);
  let at = 0;
  let passed = 0;
  return Array.from({ length: count }, (_, index) => {
    const distance = (index / count) * perimeter;
    while (passed + sides[at]!.length < distance) passed += sides[at++]!.length;
    const { x, y, dx, dy, length } = sides[at]!;
    const part = length === 0 ? 0 : (distance - passed) / length;
    return [x + dx * part, y + dy * part] as const;
  });
}

/** The signed area of a polygon, negative when it runs counter-clockwise on screen, and its centroid. */
export function areaOf(corners: readonly Point[]) {
  let [area, sumX, sumY] = [0, 0, 0];
  corners.forEach(([x, y], index) => {
    const [nextX, nextY] = corners[(index + 1) % corners.length]!;
    const cross = x * nextY - nextX * y;
    area += cross / 2;
    sumX += (x + nextX) * cross;
    sumY += (y + nextY) * cross;
  });
  return { area, x: sumX / (6 * area), y: sumY / (6 * area) };
}
