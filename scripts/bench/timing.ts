/** In milliseconds. */
export interface Time {
  total: number;
  /** Of a run that has steps. */
  median?: number;
  worst?: number;
  /** Of a run with pauses: the longest that nothing else could happen. */
  held?: number;
}

const once = (run: () => unknown) => {
  const start = performance.now();
  run();
  return performance.now() - start;
};

/** The shortest of many runs: the others were held up by something else. */
const shortest = (run: () => unknown, rounds: number) => Math.min(...Array.from({ length: rounds }, () => once(run)));

export const timeOf = (run: () => unknown): Time => ({ total: shortest(run, 50) });

/** A text in the states that it passes while it arrives. */
export const arrivals = (text: string, step: number) =>
  Array.from({ length: Math.ceil(text.length / step) }, (_, index) => text.slice(0, (index + 1) * step));

const sum = (times: readonly number[]) => times.reduce((total, time) => total + time, 0);

const middle = (times: readonly number[]) => [...times].sort((a, b) => a - b)[times.length >> 1];

/** For what reads an arriving text state by state; `make` gives a new one. */
export function timeGrowing<State>(states: readonly State[], make: () => (state: State) => unknown): Time {
  const times = states.map(() => Infinity);
  for (let round = 0; round < 10; round++) {
    const read = make();
    states.forEach(
      (state, index) =>
        (times[index] = Math.min(
          times[index]!,
          once(() => read(state)),
        )),
    );
  }
  return { total: sum(times), median: middle(times), worst: Math.max(...times) };
}

/** For what reads each state anew. All of them would take minutes, so one in fifty is timed. */
export function timeAnew(states: readonly string[], read: (text: string) => unknown): Time {
  const times = states.filter((_, index) => index % 50 === 49).map((text) => shortest(() => read(text), 3));
  return { total: sum(times) * 50, median: middle(times), worst: Math.max(...times) };
}

/** For what gives the app time in between. */
export async function timeWithPauses(run: () => Promise<unknown>): Promise<Time> {
  const start = performance.now();
  let last = start;
  let held = 0;
  let isOver = false;
  const tick = () => {
    const now = performance.now();
    held = Math.max(held, now - last);
    last = now;
    if (!isOver) setImmediate(tick);
  };
  setImmediate(tick);
  await run();
  isOver = true;
  tick();
  return { total: last - start, held };
}
