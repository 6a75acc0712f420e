import { waitFor } from '../calling-off';
import { whileHere } from '../forget-user';
import { isCutOff } from './errors';
import { LostLine, upToDate } from './line';

/** The person waits for what they have pressed, so not for ever. */
const PATIENCE_MS = 60_000;

/**
 * For a call that leaves something half done when only its answer is lost. Gives what `look` finds of it once there is a
 * line again; undefined stands for a call that never arrived. Every other failure stays one.
 */
export async function findDone<Result>(failure: unknown, look: () => Promise<Result | undefined>): Promise<Result> {
  if (!isCutOff(failure)) throw failure;
  const found = await whileHere(waitFor(look(), undefined, { ms: PATIENCE_MS, error: () => failure as Error }));
  if (found === undefined) throw new LostLine(false);
  return found;
}

/** Settles once there is a line again, or nobody waits for it any longer. */
export const lineReturns = (client: Parameters<typeof upToDate>[0]): Promise<void> =>
  waitFor(upToDate(client), undefined, { ms: PATIENCE_MS, error: () => new LostLine(true) }).catch(() => {});
