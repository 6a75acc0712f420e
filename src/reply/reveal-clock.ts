import { lastWordEnd } from '@/foundation/word-ends';
import type { FadePace } from '@/prose/fade-clock';

import { advance, createPlayout, noteArrival } from './playout';

/** Least time between two steps of a text: each draws the end of the reply anew. */
const SHOW_STEP_MS = 30;

/** From how many characters a second on the words fade in faster. */
const BRISK = 320;
const FLOOD = 1100;

interface Frame {
  text: string;
  /** How many of its characters are shown. */
  shown: number;
  /** More text may come. */
  live: boolean;
  now: number;
  /** Since the frame before. */
  dt: number;
}

/** Plays out one text: tells with each frame how much of it is to be seen. */
export function createRevealClock() {
  let playout = createPlayout();
  /** Runs ahead of what is shown, in parts of a character. */
  let cursor = 0;
  let steppedAt = -Infinity;

  return {
    noteArrival(length: number, shown: number, now: number) {
      noteArrival(playout, now, Math.max(0, length - Math.max(cursor, shown)));
    },
    /** The text starts over. */
    restart() {
      playout = createPlayout();
      cursor = 0;
    },
    step({ text, shown, live, now, dt }: Frame): number {
      const base = Math.min(Math.max(cursor, shown), text.length);
      cursor = base + advance(playout, dt, text.length - base, !live);
      const end = cursor >= text.length ? text.length : lastWordEnd(text, shown, Math.floor(cursor));
      if (end === shown || now - steppedAt < SHOW_STEP_MS) return shown;
      steppedAt = now;
      return end;
    },
    pace(): FadePace {
      if (playout.speed >= FLOOD) return 'flood';
      return playout.speed >= BRISK ? 'brisk' : 'calm';
    },
  };
}

const PACES: readonly FadePace[] = ['calm', 'brisk', 'flood'];

export const fasterPace = (one: FadePace, other: FadePace) => (PACES.indexOf(other) > PACES.indexOf(one) ? other : one);
