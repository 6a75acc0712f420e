/** In milliseconds: how long the app may be held up at a time. */
const STRETCH = 12;

const pause = () => new Promise<void>((resolve) => setTimeout(resolve, 0));

/** Does long work bit by bit. Wherever it yields, the app may answer a finger or draw a frame first. */
export async function inPieces<T>(work: Generator<void, T>): Promise<T> {
  let start = performance.now();
  for (let step = work.next(); ; step = work.next()) {
    if (step.done) return step.value;
    if (performance.now() - start < STRETCH) continue;
    await pause();
    start = performance.now();
  }
}
