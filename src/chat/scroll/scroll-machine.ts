import { createStore } from '@/foundation/store';
import type { RowLayout } from '@/platform/chat-scroll-view';

import { createEndWatch } from './end-watch';
import { createFinger } from './finger';
import { END_SLOP, resizeContent } from './geometry';
import { createOpenedGrowth } from './opened-growth';
import { createScrollCore } from './scroll-core';
import { createSendAnchor } from './send-anchor';
import { createOpening } from './settling';

/**
 * Decides where a transcript rests: at its end when it opens, following the end while it grows, with a sent message at
 * the top, or where the person left it. Everything here runs on the script thread; what moves the view frame by frame
 * is in the world.
 */
export function createScrollMachine({ openedOnSend }: { openedOnSend: boolean }) {
  const core = createScrollCore();
  const { metrics, gap, currentEnd, chaseEnd, syncJump } = core;
  /** Whether there is anything to scroll. */
  const scrollable = createStore(false);
  /** The rows leave room on the screen, so that nobody can scroll to what comes before them. */
  const short = createStore(false);
  /** The anchored message, once it has come to its place. */
  const rested = createStore<string | null>(null);
  /** Rows at the top are on their way out. */
  let isLettingGo = false;

  const opening = createOpening({
    metrics,
    openedOnSend,
    underSlide: () => core.inputs().underSlide,
    expectedInset: core.expectedInset,
    scrollToEnd() {
      core.snapToEnd();
      core.inputs().viewport.set(currentEnd(), metrics.layoutHeight);
    },
    onPositioned: core.onPositioned,
  });

  const { onHandled, ...opened } = createOpenedGrowth(core, opening.unpin);

  const isMoved = () => metrics.driving || metrics.dragging || metrics.flinging;
  const isAtEnd = () => metrics.following && !isMoved() && metrics.jumpPressedAt === null;
  const endWatch = createEndWatch({
    isHeld: () =>
      metrics.positioned &&
      metrics.following &&
      !isMoved() &&
      !opened.isOpening() &&
      core.isFollowWanted() &&
      !core.isWritten(),
    isChasing: core.isChasing,
    gap,
    chaseEnd,
  });

  const updateScrollable = () => {
    const isLaidOut = metrics.layoutHeight > 0;
    const isLonger = currentEnd() > 0;
    scrollable.set(isLaidOut && isLonger);
    short.set(isLaidOut && metrics.contentKnown && !isLonger);
  };

  /** After a change of the view's own height or inset: a view that was at its end stays there. */
  const keepAtEnd = (previousEnd: number) => {
    if (!metrics.positioned || isMoved()) return;
    const wasAtEnd = Math.abs(metrics.offsetY - previousEnd) <= END_SLOP;
    // A reply that ran past the reader may have come back to where they are.
    if (wasAtEnd && !metrics.holdsTurn) metrics.following = true;
    if (metrics.following && (core.isChasing() || (wasAtEnd && Math.abs(gap()) >= 0.5))) chaseEnd();
  };

  const takeFrameChange = (previousEnd: number) => {
    // The end would take the words that are written out of sight.
    if (!core.isWritten() && !opening.hold()) keepAtEnd(previousEnd);
    syncJump();
    if (metrics.positioned) endWatch.watch();
  };

  const takeGrowth = (change: number) => {
    if (metrics.driving || change === 0 || opening.hold()) return;
    const slop = opened.take(change);
    if (slop === null && metrics.following && !metrics.dragging && core.isFollowWanted()) chaseEnd();
    else if (metrics.dragging || metrics.flinging) return;
    else if (change < 0 && gap() < 0) core.snapToEnd();
    // The reply has run past the reader.
    else if (metrics.following && gap() > (slop ?? END_SLOP)) metrics.following = false;
  };

  const { listRef, connect, setList } = core;
  const { rest, ...anchor } = createSendAnchor(core, opening.unpin);
  return {
    connect,
    setList,
    /** The glide to a sent message has ended: there, or where it was let go. */
    glideEnded(isThere: boolean) {
      metrics.driving = false;
      core.updateBlank();
      if (isThere) {
        rest();
        rested.set(metrics.anchor?.key ?? null);
      }
      syncJump();
    },
    dispose() {
      endWatch.dispose();
      core.dispose();
      opening.dispose();
    },

    /** What is drawn from. */
    flags: {
      placed: opening.placed,
      pinned: opening.pinned,
      scrollable,
      short,
      rested,
      awayFromEnd: core.awayFromEnd,
      returns: core.returns,
      full: core.waiting.full,
      holding: core.waiting.holding,
    },

    /** What the transcript calls. */
    scroll: {
      listRef,
      onHandled,
      ...createFinger(core, opening.unpin),
      ...anchor,

      /** Whether rows may go at the top without the person noticing: not on the way back from up there. */
      followingEnd: () => isAtEnd() && metrics.anchor === null,
      /** The same while a sent message stands above the end. */
      restsBelowAnchor: () => core.restsAtAnchor() || (isAtEnd() && metrics.anchor !== null),

      restsAtAnchor: core.restsAtAnchor,
      takeRoom: core.waiting.takeRoom,
      /** Rows above the message that rests at the top are about to go. The view shows the same before and after. */
      letGo() {
        isLettingGo = true;
      },

      onLayout(height: number) {
        const previousEnd = core.reportedEnd();
        metrics.layoutHeight = height;
        if (metrics.positioned) core.inputs().viewport.resize(height);
        core.updateBlank();
        updateScrollable();
        takeFrameChange(previousEnd);
        core.showField();
      },

      onContentSizeChange(_width: number, height: number) {
        const change = resizeContent(metrics, height, core.inputs().draftHeight);
        metrics.contentKnown = true;
        metrics.nearTopAsked = false;
        core.updateBlank();
        updateScrollable();
        if (!metrics.positioned) {
          opening.tryPosition();
          return;
        }
        endWatch.watch();
        const hasLetGo = isLettingGo && change < 0;
        isLettingGo = false;
        if (hasLetGo) return;
        takeGrowth(change);
        syncJump();
      },

      onContentInsetChange({ bottom }: { bottom: number }) {
        const previousEnd = core.reportedEnd();
        const blankMoved = metrics.blank !== metrics.insetBlank;
        metrics.nativeInset = bottom;
        metrics.insetBlank = metrics.blank;
        updateScrollable();
        if (metrics.positioned && core.isKeyboardMoving()) return;
        // The room shrank because the reply grew into it: nothing has moved.
        if (blankMoved && metrics.settled && !core.isFollowWanted()) syncJump();
        else takeFrameChange(previousEnd);
      },

      /** What waits for the person at the end tells where it stands. The view that holds it has moved along by itself. */
      waitsAt(place: RowLayout, isHeld: boolean) {
        if (isHeld) metrics.offsetY += place.y - metrics.waiting.y;
        metrics.waiting = place;
        core.updateBlank();
      },

      jumpToEnd() {
        metrics.floatingRoom = 0;
        metrics.handledAt = null;
        metrics.following = true;
        metrics.holdsTurn = false;
        metrics.jumpPressedAt = performance.now();
        opening.unpin();
        core.jump.want(false);
        chaseEnd();
      },
    },
  };
}
