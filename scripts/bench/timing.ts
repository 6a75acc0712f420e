/** The shortest of many runs: the others were held up by something else. */
export function timeOf(run: () => unknown, rounds = 50): number {
  let shortest = Infinity;
  for (let round = 0; round < rounds; round++) {
    const start = performance.now();
    run();
    shortest = Math.min(shortest, performance.now() - start);
  }
  return shortest;
}

/** A text in the states that it passes while it arrives. */
export const arrivals = (text: string, step: number) =>
  Array.from({ length: Math.ceil(text.length / step) }, (_, index) => text.slice(0, (index + 1) * step));

/** The time for all states of an arriving text, and for the slowest of them. */
const summary = (times: readonly number[], share = 1) => ({
  total: times.reduce((sum, time) => sum + time, 0) * share,
  'worst step': Math.max(...times),
});

/** Takes a maker of what reads the states one after the other. */
export function timeGrowing(texts: readonly string[], make: () => (text: string) => unknown) {
  const shortest = texts.map(() => Infinity);
  for (let round = 0; round < 10; round++) {
    const read = make();
    texts.forEach((text, index) => (shortest[index] = Math.min(shortest[index]!, timeOf(() => read(text), 1))));
  }
  return summary(shortest);
}

/** Reads each state anew. One in `share` is timed, as all of them would take minutes. */
export function timeAnew(texts: readonly string[], read: (text: string) => unknown, share = 50) {
  const timed = texts.filter((_, index) => index % share === share - 1);
  return summary(
    timed.map((text) => timeOf(() => read(text), 3)),
    share,
  );
}
