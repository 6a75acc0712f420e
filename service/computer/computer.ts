import type { MutationContext } from '../backend/functions';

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
