import { takeTime } from '../backend/take-time';
import type { Computer, Method } from './computer';
import { PULL_METHODS } from './pull/methods';

/** Counts up, a batch a second: for looking at a line that breaks and mends. */
async function* count({ from = 0, to = Infinity }: { from?: number; to?: number }, computer: Computer): AsyncGenerator<unknown[]> {
  for (let next = from; next < to; next += 2) {
    yield [next, next + 1];
    await takeTime(computer, 1000);
  }
}

/** What the coding tool on the computer answers, by the name of the method. */
export const METHODS: Record<string, Method> = {
  'test.echo': (payload) => payload,
  'test.count': count,
  'test.wait': (ms: number, computer) => takeTime(computer, ms),
  ...PULL_METHODS,
};
