/** Path texts for the drawing engine. */

export interface Point {
  x: number;
  y: number;
}

/** Hundredths of a point are finer than any screen. */
const num = (value: number) => String(Math.round(value * 100) / 100 || 0);
const at = (x: number, y: number) => `${num(x)} ${num(y)}`;

/** The stretches without gaps, from their first index to behind their last. */
function runsOf(points: readonly (Point | null)[]): [start: number, end: number][] {
  const runs: [number, number][] = [];
  let start = 0;
  for (let index = 0; index <= points.length; index += 1) {
    if (points[index]) continue;
    if (index > start) runs.push([start, index]);
    start = index + 1;
  }
  return runs;
}

const through = (points: readonly (Point | null)[]) =>
  points.map((point, index) => (point ? `${index === 0 ? 'M' : 'L'}${at(point.x, point.y)}` : '')).join('');

/** A point without neighbours is a line to itself: a round end draws it as a dot. */
export const linePath = (points: readonly (Point | null)[]) =>
  runsOf(points)
    .map(([start, end]) => points.slice(start, end))
    .map((run) => through(run.length === 1 ? [run[0]!, run[0]!] : run))
    .join('');

/** Only the points without neighbours. */
export const lonePath = (points: readonly (Point | null)[]) =>
  runsOf(points)
    .filter(([start, end]) => end - start === 1)
    .map(([start]) => through([points[start]!, points[start]!]))
    .join('');

/** Between a line and its floor. */
export function areaPath(points: readonly (Point | null)[], floors: readonly number[]): string {
  return runsOf(points)
    .filter(([start, end]) => end - start > 1)
    .map(([start, end]) => {
      const line = points.slice(start, end);
      const floor = line.map((point, index) => point && { x: point.x, y: floors[start + index]! });
      return `${through([...line, ...floor.toReversed()])}Z`;
    })
    .join('');
}

type Side = 'top' | 'bottom' | 'left' | 'right';

/** A rectangle, with the corners of one side rounded. */
export function barPath(x: number, y: number, width: number, height: number, round: Side | null, radius: number) {
  if (width <= 0 || height <= 0) return '';
  const right = x + width;
  const bottom = y + height;
  const isUpright = round === 'top' || round === 'bottom';
  const r = Math.min(radius, ...(isUpright ? [width / 2, height] : [height / 2, width]));
  if (!round || r < 0.25) return `M${at(x, y)}H${num(right)}V${num(bottom)}H${num(x)}Z`;

  const arc = (toX: number, toY: number) => `A${at(r, r)} 0 0 1 ${at(toX, toY)}`;
  switch (round) {
    case 'top':
      return `M${at(x, bottom)}V${num(y + r)}${arc(x + r, y)}H${num(right - r)}${arc(right, y + r)}V${num(bottom)}Z`;
    case 'bottom':
      return `M${at(x, y)}H${num(right)}V${num(bottom - r)}${arc(right - r, bottom)}H${num(x + r)}${arc(x, bottom - r)}Z`;
    case 'right':
      return `M${at(x, y)}H${num(right - r)}${arc(right, y + r)}V${num(bottom - r)}${arc(right - r, bottom)}H${num(x)}Z`;
    case 'left':
      return `M${at(right, y)}V${num(bottom)}H${num(x + r)}${arc(x, bottom - r)}V${num(y + r)}${arc(x + r, y)}Z`;
  }
}

export const dotPath = (x: number, y: number, r: number) =>
  `M${at(x - r, y)}a${at(r, r)} 0 1 0 ${at(2 * r, 0)}a${at(r, r)} 0 1 0 ${at(-2 * r, 0)}Z`;

/** Straight rules, each at one position. */
export const rulesPath = (positions: readonly number[], direction: 'across' | 'up', from: number, to: number) =>
  positions
    .map((place) => (direction === 'across' ? `M${at(from, place)}H${num(to)}` : `M${at(place, from)}V${num(to)}`))
    .join('');

interface Ring {
  cx: number;
  cy: number;
  outer: number;
  inner: number;
}

/** A piece of a ring. Angles go clockwise from straight up, and the gap takes half its width off each end. */
export function slicePath({ cx, cy, outer, inner }: Ring, start: number, end: number, gap: number): string {
  const sweep = end - start;
  if (sweep <= 0) return '';
  const on = (radius: number, angle: number) => at(cx + radius * Math.sin(angle), cy - radius * Math.cos(angle));
  const arc = (radius: number, isLarge: boolean, isClockwise: boolean, angle: number) =>
    `A${at(radius, radius)} 0 ${Number(isLarge)} ${Number(isClockwise)} ${on(radius, angle)}`;

  if (sweep >= 2 * Math.PI - 1e-6) {
    const circle = (radius: number, isClockwise: boolean) =>
      `M${on(radius, 0)}${arc(radius, true, isClockwise, Math.PI)}${arc(radius, true, isClockwise, 0)}Z`;
    // The inner one goes the other way round, and so cuts a hole.
    return circle(outer, true) + circle(inner, false);
  }

  const cut = (radius: number) => Math.min(gap / 2 / radius, sweep / 2);
  const [outerFrom, outerTo] = [start + cut(outer), end - cut(outer)];
  const [innerFrom, innerTo] = [start + cut(inner), end - cut(inner)];
  if (outerTo <= outerFrom) return '';
  return (
    `M${on(outer, outerFrom)}${arc(outer, outerTo - outerFrom > Math.PI, true, outerTo)}` +
    `L${on(inner, innerTo)}${arc(inner, innerTo - innerFrom > Math.PI, false, innerFrom)}Z`
  );
}
