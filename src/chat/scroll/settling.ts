import { createStore } from '@/foundation/store';

import { createFrames } from './frames';
import {
  INSET_WAIT_FRAMES,
  insetReached,
  mayUncover,
  SETTLE_MAX_MS,
  SETTLE_QUIET_MS,
  type ScrollMetrics,
} from './geometry';

interface OpeningInputs {
  metrics: ScrollMetrics;
  /** A message was being sent when the transcript opened: there is nothing to cover then. */
  openedOnSend: boolean;
  /** The transcript is laid out under a hidden page, where its inset cannot be waited for. */
  underSlide: () => boolean;
  expectedInset: () => number;
  scrollToEnd: () => void;
  onPositioned: () => void;
}

/**
 * Opens a transcript at its end, and keeps it there while its rows still change their heights, so that nobody sees it
 * move.
 */
export function createOpening({
  metrics,
  openedOnSend,
  underSlide,
  expectedInset,
  scrollToEnd,
  onPositioned,
}: OpeningInputs) {
  /** The transcript may be seen. */
  const placed = createStore(openedOnSend);
  /** The end stays where it is while something above it grows. */
  const pinned = createStore(!openedOnSend);
  const frames = createFrames();
  let settling: ReturnType<typeof setTimeout> | undefined;
  let waitsForInset = false;
  let hasGivenUpInset = false;

  const unpin = () => pinned.set(false);

  const uncoverWhenStill = () =>
    frames.next(() => {
      const now = performance.now();
      if (mayUncover(now - metrics.positionedAt, now - metrics.changedAt)) placed.set(true);
      else uncoverWhenStill();
    });

  const tryPosition = () => {
    if (metrics.positioned || metrics.layoutHeight === 0 || !metrics.contentKnown) return;
    const now = performance.now();

    if (metrics.driving) {
      // The glide to a sent message takes the view to its place.
      Object.assign(metrics, { positioned: true, settled: true, positionedAt: now });
      onPositioned();
      unpin();
      placed.set(true);
      return;
    }

    const isReady = underSlide() || hasGivenUpInset || insetReached(metrics.nativeInset, expectedInset());
    if (!isReady) {
      if (waitsForInset) return;
      waitsForInset = true;
      frames.after(INSET_WAIT_FRAMES, () => {
        hasGivenUpInset = true;
        tryPosition();
      });
      return;
    }

    Object.assign(metrics, { positioned: true, positionedAt: now, changedAt: now });
    scrollToEnd();
    onPositioned();
    settling = setTimeout(unpin, SETTLE_MAX_MS);
    uncoverWhenStill();
  };

  /** Takes a change of the content, the layout or the inset. True when the view went back to its end for it. */
  const hold = (): boolean => {
    if (!metrics.positioned) {
      tryPosition();
      return false;
    }
    const now = performance.now();
    if (now - metrics.changedAt >= SETTLE_QUIET_MS || now - metrics.positionedAt >= SETTLE_MAX_MS) {
      metrics.settled = true;
    }
    metrics.changedAt = now;
    if (metrics.settled || metrics.driving || metrics.dragging || !metrics.following) {
      unpin();
      return false;
    }
    scrollToEnd();
    return true;
  };

  return {
    placed,
    pinned,
    tryPosition,
    hold,
    unpin,
    dispose() {
      clearTimeout(settling);
      frames.cancel();
    },
  };
}
