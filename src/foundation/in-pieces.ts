/** In milliseconds: how long the app may be held up at a time. */
const STRETCH = 12;

const pause = () => new Promise<void>((resolve) => setTimeout(resolve, 0));

interface Ceiling {
  /** In milliseconds of work. Time in which the app does other things, or nothing, doesn't count. */
  most: number;
  /** What is thrown into the work after so long. */
  failure: () => Error;
  /** Work that catches it may go on for so long, again and again. */
  rest: number;
}

/** Does long work bit by bit. Wherever it yields, the app may answer a finger or draw a frame first. */
export async function inPieces<T>(work: Generator<void, T>, { most, failure, rest }: Partial<Ceiling> = {}): Promise<T> {
  let left = most ?? Infinity;
  let start = performance.now();
  for (let step = work.next(); ; ) {
    if (step.done) return step.value;
    const worked = performance.now() - start;
    if (worked < STRETCH) {
      step = work.next();
      continue;
    }
    left -= worked;
    await pause();
    start = performance.now();
    if (left > 0 || !failure) step = work.next();
    else {
      left = rest ?? 0;
      step = work.throw(failure());
    }
  }
}
