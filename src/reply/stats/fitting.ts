/** Between two things in a line. */
export const GAP = 12;

/** How many things of these widths, in their order, stand whole in a line. One that was not measured yet ends it. */
export function countFitting(widths: readonly (number | undefined)[], room: number): number {
  let count = 0;
  let taken = 0;
  for (const width of widths) {
    taken += (count > 0 ? GAP : 0) + (width ?? Infinity);
    if (taken > room) break;
    count += 1;
  }
  return count;
}
