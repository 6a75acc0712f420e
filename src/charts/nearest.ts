/** What a finger on a plot can pick, in the plot's coordinates. */
export type ScrubTargets =
  | { axis: 'x' | 'y'; at: readonly number[] }
  | { axis: 'xy'; at: readonly { x: number; y: number }[] };

/** As plain numbers, which are searched with each movement of the finger: of dots x and y in turn. */
export const flatTargets = (targets: ScrubTargets): readonly number[] =>
  targets.axis === 'xy' ? targets.at.flatMap(({ x, y }) => [x, y]) : targets.at;

/** The target closest to a place, the first of several. Without targets −1. */
export function nearest(list: readonly number[], axis: ScrubTargets['axis'], x: number, y: number): number {
  'worklet';
  const step = axis === 'xy' ? 2 : 1;
  let found = -1;
  let least = Infinity;
  for (let index = 0; index < list.length; index += step) {
    const away = list[index]! - (axis === 'y' ? y : x);
    const distance = axis === 'xy' ? away ** 2 + (list[index + 1]! - y) ** 2 : Math.abs(away);
    if (distance >= least) continue;
    least = distance;
    found = index / step;
  }
  return found;
}
