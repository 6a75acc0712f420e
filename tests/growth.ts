/** What the work itself takes, in milliseconds: on a busy machine the clock also counts the others. */
function timeOf(work: () => unknown): number {
  const start = process.cpuUsage();
  work();
  const { user, system } = process.cpuUsage(start);
  return (user + system) / 1000;
}

/** So short a time harms nobody, and it is left to chance. */
const NOTHING_MS = 1;

/**
 * With which power of its size some work grows: 1 where twice as much takes twice as long, 2 where it takes four times as
 * long. Only the shortest runs count, and it looks again where they seem too long.
 */
export function growthOf(work: (size: number) => unknown, size: number): number {
  let [small, large] = [Infinity, Infinity];
  const growth = () => Math.log((large + NOTHING_MS) / (small + NOTHING_MS)) / Math.log(4);
  for (let round = 0; round < 10 && (round < 3 || growth() >= 1.5); round++) {
    small = Math.min(small, timeOf(() => work(size)));
    large = Math.min(large, timeOf(() => work(4 * size)));
  }
  return growth();
}
