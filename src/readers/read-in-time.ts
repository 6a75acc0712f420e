import { FileProblem } from '@/foundation/file-kinds/limits';
import { inPieces } from '@/foundation/in-pieces';

/** Thrown into a reader that nobody would wait for any longer. */
class OutOfTime extends FileProblem {
  constructor() {
    super('too-large', 'It takes too long to read.');
  }
}

/**
 * In milliseconds. The longest text that a page holds takes a fraction of it; a small file that was made to unpack into
 * millions of elements would take many times as long.
 */
const CEILING = { most: 2500, rest: 500, failure: () => new OutOfTime() };

export const readInTime = <T>(work: Generator<void, T>): Promise<T> => inPieces(work, CEILING);

/** For a reader that can show what it has found by then. Gives whether the work was done. */
export function* asFarAsTimeAllows(work: Generator<void, unknown>): Generator<void, boolean> {
  try {
    yield* work;
    return true;
  } catch (failure) {
    if (failure instanceof OutOfTime) return false;
    throw failure;
  }
}
