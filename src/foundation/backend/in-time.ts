import { waitFor } from '../calling-off';
import { whileHere } from '../forget-user';

const PATIENCE_MS = 15_000;

/**
 * Waits for a backend call for a while only. The client itself waits for a connection for ever, which would shut people
 * in wherever they can't leave before there is an answer. `describeConvexError` has the words for it.
 */
export const inTime = <T>(call: Promise<T>, signal?: AbortSignal): Promise<T> =>
  whileHere(waitFor(call, signal, { ms: PATIENCE_MS, error: () => new Error('Connection lost') }));
