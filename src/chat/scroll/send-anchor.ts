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
  /** By key, where the rows stand in the content. */
  const tops = new Map<string, number>();
  /** Those that have had their place at the top. None is brought there by itself again. */
  const anchored = new Set<string>();
  /** A message from elsewhere that the view shall go to as if it was sent now. */
  let awaited: string | null = null;

  const coveredByCall = () => Math.max(0, (callWindow.get()?.foot() ?? 0) - core.inputs().topInset);

  const setAnchor = (key: string, y: number, holdsTurn = false) => {
    anchored.add(key);
    metrics.settled = true;
    metrics.anchor = { key, y, underCall: coveredByCall() };
    metrics.floatingRoom = 0;
    metrics.handledAt = null;
    core.waiting.dropRoom();
    core.updateBlank();
    metrics.following = !holdsTurn;
    metrics.holdsTurn = holdsTurn;
    unpin();
    core.jump.want(false);
  };

  /** A row tells where it stands. The anchored one stays where it is on the screen, or on its way there. */
  const rowAt = (key: string, y: number) => {
    tops.set(key, y);
    const { anchor } = metrics;
    if (key !== anchor?.key) return;
    const former = restOf(anchor.y);
    const rested = core.restsAtAnchor();
    const rest = restOf(y);
    anchor.y = y;
    core.updateBlank();
    if (rest === former) return;
    if (metrics.driving) core.shiftGlide(rest - former);
    else if (rested) core.snapTo(rest);
  };

  /** The same of the message that was sent last, which comes to the top. */
  const anchorAt = (key: string, y: number) => {
    rowAt(key, y);
    if (anchored.has(key)) return;
    setAnchor(key, y);
    if (metrics.positioned) core.beginGlide(FROM_HERE, restOf(y), null);
  };

  return {
    rowAt,
    anchorAt,

    /** The row may have moved in the last moment of the glide, when the way could not be changed any more. */
    rest() {
      const isFree = !metrics.dragging && !metrics.flinging && !core.isChasing();
      if (metrics.anchor && isFree) core.snapTo(restOf(metrics.anchor.y));
    },

    /** The window of a call comes, or grows: a message that rests where it now lies goes below it. */
    clearCall() {
      const { anchor } = metrics;
      const covered = coveredByCall();
      const rested = core.restsAtAnchor();
      if (!anchor || covered <= anchor.underCall || !(rested || metrics.driving)) return;
      const former = restOf(anchor.y);
      anchor.underCall = covered;
      const rest = restOf(anchor.y);
      if (metrics.driving) core.shiftGlide(rest - former);
      else core.beginGlide(FROM_HERE, rest, null);
    },

    /** The person has the reply to this message written anew. It `follows` only what is the end of the thread, too. */
    showTurn(key: string, follows: boolean) {
      const y = tops.get(key);
      if (y === undefined) return;
      // Whoever presses has let the view go, though it may not have come to rest.
      metrics.dragging = metrics.flinging = false;
      setAnchor(key, y, !follows);
      core.beginGlide(FROM_HERE, restOf(y), null);
    },

    /** The turn of a message that had waited has come. Who reads further up, or has a finger on the view, stays there. */
    await(key: string) {
      if (metrics.following && !metrics.dragging && !metrics.flinging) awaited = key;
    },
    /** The same as `anchorAt` for a message that this phone has not sent just now. */
    awaitedAt: (key: string, y: number) => (key === awaited ? anchorAt : rowAt)(key, y),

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
     * to their end, unless the person reads further up.
     */
    dropAnchorUnless(isThere: (key: string) => boolean) {
      if (metrics.anchor === null || isThere(metrics.anchor.key)) return;
      metrics.anchor = null;
      metrics.holdsTurn = false;
      core.releaseGlide();
      core.updateBlank();
      if (metrics.following || core.gap() < 0) core.chaseEnd();
    },

    fly: (start: number, end: number, rider: SharedValue<number> | null) => core.beginGlide(start, end, rider),
  };
}
