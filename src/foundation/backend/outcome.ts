import { describeConvexError } from './errors';

/** What came of a call. A failure is told in a sentence for the person. */
export type Outcome = { ok: true } | Refusal;
export type Refusal = { ok: false; message: string };

/** Waits for a call and never fails. */
export const outcomeOf = (call: Promise<unknown>, describe: (error: unknown) => string = describeConvexError): Promise<Outcome> =>
  call.then(
    () => ({ ok: true }),
    (error: unknown) => ({ ok: false, message: describe(error) }),
  );
