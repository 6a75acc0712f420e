import { describeConvexError, isThreadShutError, ownWords } from './backend/errors';
import { fail } from './haptics';
import { alertAfterLayer } from './layer-alerts';

/** An error that several have waited for is told once. */
const told = new WeakSet<object>();

/**
 * All that waited for a connection in a thread fails together when that was deleted or locked meanwhile. In milliseconds:
 * nobody closes the dialog and presses something else any sooner.
 */
const TOGETHER = 1000;
let shutToldAt = -Infinity;

/**
 * Tells the person that something they did had no effect. `why` is an error, or words that are meant for people. The
 * fallback stands in for an error of the backend that has no words of its own.
 */
export function tellFailure(title: string, why?: unknown, fallback?: string): void {
  if (typeof why === 'object' && why !== null) {
    if (told.has(why)) return;
    told.add(why);
  }
  if (isThreadShutError(why)) {
    if (performance.now() - shutToldAt < TOGETHER) return;
    shutToldAt = performance.now();
  }
  fail();
  alertAfterLayer(title, why === undefined || typeof why === 'string' ? why : wordsOf(why, fallback));
}

const wordsOf = (error: unknown, fallback?: string) =>
  fallback === undefined ? describeConvexError(error) : ownWords(error, fallback);
