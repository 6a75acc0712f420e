import { waitFor } from '@/foundation/calling-off';

/** On a slow line, signing in is several requests one after another. */
const PATIENCE_MS = 30_000;

/** The kit itself waits for ever for what a connection holds that has died without a word. */
export const answerInTime = <T>(work: Promise<T>): Promise<T> =>
  waitFor(work, undefined, { ms: PATIENCE_MS, error: () => new Error('Timed out') });
