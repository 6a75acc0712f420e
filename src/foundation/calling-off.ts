import { afterInFront } from './foreground-timer';

/** Calling work off through an abort signal. Phones know only a signal's `aborted` and its event. */

/** The error of work that was called off. Tell it by its class: others have the same name. */
export class Aborted extends Error {
  override name = 'AbortError';
  constructor() {
    super('Called off.');
  }
}

export function bailIfAborted(signal: AbortSignal | undefined): void {
  if (signal?.aborted) throw new Aborted();
}

interface Limit {
  /** Only time in front counts: while the app is behind, the work may stand still. */
  ms: number;
  /** Makes the error of work that took too long. */
  error: () => Error;
}

/**
 * Waits for work, but no longer than the signal and the limit allow. The work itself goes on: whoever gives it up deals
 * with what it still brings.
 */
export function waitFor<T>(work: Promise<T>, signal?: AbortSignal, limit?: Limit): Promise<T> {
  return new Promise<T>((resolve, reject) => {
    const callOff = () => settle(() => reject(new Aborted()));
    const stopTimer = limit && afterInFront(limit.ms, () => settle(() => reject(limit.error())));
    const settle = (end: () => void) => {
      stopTimer?.();
      signal?.removeEventListener('abort', callOff);
      end();
    };
    work.then(
      (value) => settle(() => resolve(value)),
      (error: unknown) => settle(() => reject(error as Error)),
    );
    if (signal?.aborted) callOff();
    else signal?.addEventListener('abort', callOff);
  });
}
