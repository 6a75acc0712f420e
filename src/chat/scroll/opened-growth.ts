import { END_SLOP } from './geometry';
import type { ScrollCore } from './scroll-core';

/** In milliseconds: what a press opens has begun to grow by then, and goes on without a longer rest. */
const OPENS_WITHIN = 2000;
/** While a reply is written, its own growth can't be told from that: it counts for less long, and for so many points. */
const OPENS_WITHIN_WRITING = 600;
const WRITTEN_MEANWHILE = 240;

/**
 * Only what a reply writes may be followed. What the reader's own press opens stays where it was pressed, with its title
 * in place.
 */
export function createOpenedGrowth({ metrics, inputs }: ScrollCore, unpin: () => void) {
  const isOpening = () => {
    const within = inputs().replyWriting() ? OPENS_WITHIN_WRITING : OPENS_WITHIN;
    return metrics.handledAt !== null && performance.now() - metrics.handledAt < within;
  };

  return {
    /** The person presses something in the content, or drags it. */
    onHandled() {
      if (metrics.dragging || metrics.flinging) return;
      unpin();
      metrics.settled = true;
      metrics.handledAt = performance.now();
    },
    isOpening,
    /**
     * Takes a change of the content's height. When what was pressed made it grow, gives how far its end may run away
     * before it counts as left.
     */
    take(change: number): number | null {
      if (!isOpening()) return null;
      if (change < 0) {
        // What was pressed has gone, as an answered question does: it doesn't open what comes next.
        metrics.handledAt = null;
        return null;
      }
      if (inputs().replyWriting()) return WRITTEN_MEANWHILE;
      metrics.handledAt = performance.now();
      return END_SLOP;
    },
  };
}
