import type { MutationContext } from '../backend/functions';
import { takeTime } from '../backend/take-time';

/** The person's computer, as what it is asked sees it. */
export type Computer = {
  readonly account: string;
  readonly deviceId: string;
  /** Reads and writes the account's rows in one transaction. */
  readonly transact: <T>(run: (ctx: MutationContext) => T) => T;
};

/** Answers one request: with a value, or as a generator with batch after batch of values. */
export type Method = (payload: never, computer: Computer) => unknown;

/** Thrown by a method: the computer turns the request down, in words for the person. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly tag = 'Refused',
  ) {
    super(message);
  }
}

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
};
