/*
 * Turns the scroll view's drag, fling and scroll events into changes of the metrics that the core
 * shares, and from there refreshes the jump button and asks for earlier messages where that is
 * due. Offsets that come outside a drag or fling leave `following` as it is, so the view's own
 * motion neither starts nor ends it.
 */
import { earlierAt, END_SLOP, mayAddEarlier } from './geometry';
import type { ScrollCore } from './scroll-core';

/** In milliseconds: how long after its last movement a fling still counts as one. */
const FLING_LASTS = 120;

/** Takes what a person does to the view. */
export function createFinger(core: ScrollCore, unpin: () => void) {
  const { metrics, syncJump } = core;
  /** The last movement of a fling. */
  let flungAt = 0;

  const updateFollowing = () => {
    if (metrics.dragging || metrics.flinging) metrics.following = core.gap() <= END_SLOP;
  };

  const askEarlier = () => {
    const { onNearTop } = core.inputs();
    if (!onNearTop || metrics.nearTopAsked) return;
    if (metrics.offsetY >= earlierAt(metrics.layoutHeight) || !mayAddEarlier(metrics) || core.restsAtAnchor()) return;
    // Set before the call, so that a scroll event during it can't ask twice.
    metrics.nearTopAsked = true;
    onNearTop();
  };

  return {
    flinging: () => performance.now() - flungAt < FLING_LASTS,

    onScroll(offsetY: number) {
      metrics.offsetY = offsetY;
      if (metrics.flinging) flungAt = performance.now();
      if (metrics.positioned) core.inputs().viewport.set(offsetY, metrics.layoutHeight);
      updateFollowing();
      syncJump();
      askEarlier();
    },
    onScrollBeginDrag() {
      unpin();
      metrics.floatingRoom = 0;
      metrics.dragging = true;
      metrics.holdsTurn = false;
      metrics.handledAt = null;
      metrics.jumpPressedAt = null;
      metrics.settled = true;
      core.releaseGlide();
    },
    onScrollEndDrag() {
      metrics.dragging = false;
      updateFollowing();
      syncJump();
    },
    onMomentumScrollBegin() {
      metrics.flinging = true;
    },
    onMomentumScrollEnd() {
      const wasFlinging = metrics.flinging;
      // Must come before `flinging` is cleared: with neither flag set, `updateFollowing` does
      // nothing.
      updateFollowing();
      metrics.flinging = false;
      // Counts the fling's end as movement, so `flinging()` holds for 120 ms more.
      if (wasFlinging) flungAt = performance.now();
      syncJump();
    },
    /** A tap on the status bar. */
    onScrollToTop() {
      unpin();
      metrics.following = false;
      metrics.settled = true;
      syncJump();
      askEarlier();
    },
  };
}
