import type { SharedValue } from 'react-native-reanimated';

import { callWindow } from '@/app-state/call-window';

import { FROM_HERE } from '../flights/scroll-drive';

import type { ScrollCore } from './scroll-core';

/**
 * Keeps the message that was sent last a little under the top bar. The room after the content makes that place the end
 * until the reply has outgrown it.
 */
export function createSendAnchor(core: ScrollCore, unpin: () => void) {
  const { metrics, restOf } = core;

  const setAnchor = (key: string, y: number, holdsTurn = false) => {
    metrics.settled = true;
    metrics.anchorKey = key;
    metrics.anchorY = y;
    metrics.underCall = Math.max(0, (callWindow.get()?.foot() ?? 0) - core.inputs().topInset);
    metrics.floatingRoom = 0;
    metrics.handledAt = null;
    if (metrics.waitingHeight === 0) core.full.set(0);
    core.updateBlank();
    metrics.following = !holdsTurn;
    metrics.holdsTurn = holdsTurn;
    unpin();
    core.jump.want(false);
  };

  /** Rows above the anchored one still change their heights. It stays where it is on the screen, or on its way there. */
  const moveAnchor = (y: number) => {
    const former = restOf(metrics.anchorY ?? y);
    const rested = core.restsAtAnchor();
    const rest = restOf(y);
    metrics.anchorY = y;
    core.updateBlank();
    if (rest === former) return;
    if (metrics.driving) core.shiftGlide(rest - former);
    else if (rested) core.snapTo(rest);
  };

  /** The row of the message that was sent last tells where it stands. */
  const anchorAt = (key: string, y: number) => {
    if (key === metrics.anchorKey) {
      moveAnchor(y);
      return;
    }
    setAnchor(key, y);
    if (metrics.positioned) core.beginGlide(FROM_HERE, restOf(y), null);
  };

  return {
    anchorAt,

    /** The row may have moved in the last moment of the glide, when the way could not be changed any more. */
    rest() {
      const isFree = !metrics.dragging && !metrics.flinging && !core.isChasing();
      if (metrics.anchorY !== null && isFree) core.snapTo(restOf(metrics.anchorY));
    },

    /** The person has the reply to this message written anew. It `follows` only what is the end of the thread, too. */
    showTurn(key: string, y: number, follows: boolean) {
      // Whoever presses has let the view go, though it may not have come to rest.
      metrics.dragging = metrics.flinging = false;
      setAnchor(key, y, !follows);
      core.beginGlide(FROM_HERE, restOf(y), null);
    },
    /** Rows above the anchored one have changed their heights. */
    turnMoved(key: string, y: number) {
      if (key === metrics.anchorKey) moveAnchor(y);
    },

    /** The turn of a message that had waited has come. Who reads further up, or has a finger on the view, stays there. */
    await(key: string) {
      if (metrics.following && !metrics.dragging && !metrics.flinging) metrics.awaitedKey = key;
    },
    /** The same as `anchorAt` for a message that this phone has not sent just now. */
    awaitedAt(key: string, y: number) {
      if (key === metrics.awaitedKey) anchorAt(key, y);
    },

    /** Makes room for a sent row before it flies. Gives where the view is and where it has to glide. */
    placeSent(key: string, y: number, contentHeight: number, pageHeight: number) {
      metrics.contentHeight = contentHeight;
      metrics.contentKnown = true;
      if (metrics.layoutHeight === 0) metrics.layoutHeight = pageHeight;
      setAnchor(key, y);
      return {
        from: metrics.offsetY,
        to: Math.min(restOf(y), core.currentEnd()),
        pageHeight: metrics.layoutHeight,
      };
    },

    /**
     * A message that could not be sent, or was rolled back, leaves no empty room under the ones before it: the view goes
     * to their end.
     */
    dropAnchorUnless(isThere: (key: string) => boolean) {
      if (metrics.anchorKey === null || isThere(metrics.anchorKey)) return;
      metrics.anchorKey = null;
      metrics.anchorY = null;
      core.releaseGlide();
      core.updateBlank();
      core.chaseEnd();
    },

    fly: (start: number, end: number, rider: SharedValue<number> | null) => core.beginGlide(start, end, rider),
  };
}
