import { useEffect, useRef, useState } from 'react';
import { Platform } from 'react-native';

import type { TranscriptScroll } from '@/chat/scroll/transcript-scroll';
import { whenIdle } from '@/platform/idle';
import { useSteadyCallback } from '@/platform/steady-callback';
import type { Viewport } from '@/reply/viewport';
import type { DrawnRow } from '@/thread-data/merge-rows';

import { callStart } from './call-items';
import { useEarlierIndicator, useEarlierMessages } from './earlier-messages';
import { chunkStart, OPENING_BUDGET, WINDOW_BUDGET, WINDOW_MOST, windowAfterArrivals, windowOverSent, windowStart } from './window';

/** In milliseconds: a list that opened unseen, with a small window, fills it up this long after it was placed. */
const FILL_AFTER = 600;
/** In milliseconds: by then, rows that have come are laid out. */
const REACH_AFTER = 32;

interface WindowOptions {
  rows: readonly DrawnRow[];
  /** The list is drawn first while nobody sees it. Only the first value counts. */
  opensHidden: boolean;
  viewport: Viewport;
}

type TranscriptWindow = ReturnType<typeof useWindow>;

/** Which of a thread's rows its list draws: the last ones, and more as the person scrolls up. */
export function useWindow({ rows, opensHidden, viewport }: WindowOptions) {
  const [start, setStart] = useState(() => windowStart(rows, rows.length, opensHidden ? OPENING_BUDGET : WINDOW_BUDGET));
  const [count, setCount] = useState(rows.length);
  /** How many rows there were when more of them had to be drawn to fill the screen. */
  const [reachedWith, setReachedWith] = useState(-WINDOW_MOST);
  if (rows.length !== count) {
    setCount(rows.length);
    // Rolled back, perhaps on another device: what is left may all lie before the window.
    if (rows.length < count) setStart(Math.min(start, windowStart(rows, rows.length)));
  }
  /** Calls are drawn whole. */
  const drawnStart = callStart(rows, Math.min(start, rows.length));
  /** Where the load under way ends, and where the next one shall end. */
  const target = useRef<number | null>(null);
  const fillTarget = useRef<number | null>(null);
  const isSilent = useRef(false);

  /**
   * Whether rows at the top may go. Those that fill the screen would be missing there at once, until enough others have
   * come. Android's scroll view first goes to its new end and then as far up as the rows were high: it would show what is
   * older for a moment. There they go when the thread is next opened.
   */
  const canLetGo = Platform.OS !== 'android' && rows.length >= reachedWith + WINDOW_MOST;

  const { loading, request } = useEarlierMessages(drawnStart > 0, (isFresh) => {
    if (isFresh || target.current === null) {
      target.current = fillTarget.current ?? callStart(rows, windowStart(rows, target.current ?? drawnStart));
      fillTarget.current = null;
    }
    const next = drawnStart > target.current ? callStart(rows, chunkStart(rows, drawnStart, target.current)) : drawnStart;
    if (next < drawnStart) setStart(next);
    if (next > target.current) return false;
    target.current = null;
    return true;
  });
  useEffect(() => {
    if (loading) return;
    target.current = null;
    isSilent.current = false;
  }, [loading]);

  const indicator = useEarlierIndicator(loading, () => {
    const { offset, height } = viewport.get();
    return !isSilent.current && offset < height;
  });

  return {
    /** The index of the first drawn row. */
    start: drawnStart,
    /** Asks for earlier rows. Absent while there are none or some are on their way. */
    request,
    indicator,
    /** Lets go of rows at the top that have become too much. */
    trim(followsEnd: boolean) {
      if (!canLetGo) return;
      const trimmed = windowAfterArrivals(rows, start, followsEnd);
      if (trimmed !== start) setStart(trimmed);
    },
    /** The same above a message that has come to rest at the top. Tells whether there are any. */
    trimAbove(key: string): boolean {
      const sent = rows.findIndex((row) => row.key === key);
      if (sent < 0 || !canLetGo) return false;
      const trimmed = callStart(rows, windowOverSent(rows, start, sent));
      if (trimmed <= drawnStart) return false;
      setStart(trimmed);
      return true;
    },
    /** Fills the window up without a word. */
    fill() {
      const full = callStart(rows, windowStart(rows, rows.length));
      if (full >= drawnStart) return;
      fillTarget.current = full;
      isSilent.current = true;
      request?.();
    },
    /** Draws another window of rows above. */
    reach() {
      setReachedWith(rows.length);
      setStart(windowStart(rows, drawnStart));
    },
  };
}

type UpkeepScroll = Pick<TranscriptScroll, 'placed' | 'followingEnd' | 'isShort' | 'rested' | 'returns' | 'restsBelowAnchor' | 'letGo'>;

/** Keeps a window at its proper size. Called in the same list, when its scrolling is known. */
export function useWindowUpkeep(
  { start, trim, trimAbove, request, fill, reach }: TranscriptWindow,
  { placed, followingEnd, isShort, rested, returns, restsBelowAnchor, letGo }: UpkeepScroll,
) {
  'use no memo'; // Whether the view follows the end is asked anew at every drawing.
  trim(followingEnd());
  const trimOverSent = useSteadyCallback(() => {
    if (rested !== null && restsBelowAnchor() && trimAbove(rested)) letGo();
  });
  useEffect(() => whenIdle(() => trimOverSent()), [rested, returns, trimOverSent]);

  // A reply of many steps weighs much, and often stands there as a few words. Nobody can scroll a list that leaves room
  // on the screen, so what comes before has to be there by itself, at best before the list is uncovered.
  const mustReach = isShort && start > 0;
  const reachOn = useSteadyCallback(reach);
  useEffect(() => {
    if (!mustReach) return;
    const timer = setTimeout(() => reachOn(), REACH_AFTER);
    return () => clearTimeout(timer);
  }, [mustReach, start, reachOn]);

  const hasFilled = useRef(false);
  const canFill = placed && request !== null;
  const fillOnce = useSteadyCallback(() => {
    hasFilled.current = true;
    fill();
  });
  useEffect(() => {
    if (!canFill || hasFilled.current) return;
    const timer = setTimeout(() => fillOnce(), FILL_AFTER);
    return () => clearTimeout(timer);
  }, [canFill, fillOnce]);
}
