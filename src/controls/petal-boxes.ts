import { PETALS } from './petals';

export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Points on each curve of an outline: enough to miss its true reach by less than a hundredth of a unit. */
const STEPS = 24;

export const onCurve = (from: number, bend: number, bend2: number, to: number, t: number) =>
  (1 - t) ** 3 * from + 3 * (1 - t) ** 2 * t * bend + 3 * (1 - t) * t ** 2 * bend2 + t ** 3 * to;

/** The places that an outline passes along one axis: 0 across, 1 down. */
function passes(outline: string, axis: 0 | 1): number[] {
  const places: number[] = [];
  for (const [command] of outline.matchAll(/[MLC][^MLCZ]+/g)) {
    const along = command.slice(1).split(' ').map(Number).filter((_, i) => i % 2 === axis);
    const [bend = 0, bend2 = 0, to = 0] = along;
    const from = places.at(-1) ?? 0;
    if (along.length < 3) places.push(bend);
    else for (let step = 1; step <= STEPS; step++) places.push(onCurve(from, bend, bend2, to, step / STEPS));
  }
  return places;
}

function boxOf(outline: string): Box {
  const [across, down] = [passes(outline, 0), passes(outline, 1)];
  const [x, y] = [Math.min(...across), Math.min(...down)];
  return { x, y, width: Math.max(...across) - x, height: Math.max(...down) - y };
}

let boxes: readonly Box[] | undefined;

/**
 * The box around each petal, in the units of the mark's drawing. A petal turns about the middle of its box. They are
 * measured for the first twirl, not while the app starts.
 */
export const petalBoxes = () => (boxes ??= PETALS.map(boxOf));
