import { lastWordEnd } from '@/foundation/word-ends';
import type { FadePace } from '@/prose/fade-clock';

import { advance, createPlayout, noteArrival } from './playout';

/** Least time between two steps of a text: each draws the end of the reply anew. */
const SHOW_STEP_MS = 30;

/** From how many characters a second on the words fade in faster. */
const BRISK = 320;
const FLOOD = 1100;

interface Frame {
  /** More text may come. */
  live: boolean;
  now: number;
  /** Since the frame before. */
  dt: number;
}

/** Plays out one text: tells with each frame how much of it is to be seen. */
export function createRevealClock() {
  let playout = createPlayout();
  /** As it has arrived by now, which may be more than was drawn. */
  let text: string | null = null;
  /** How many of its characters are shown. */
  let shown = 0;
  /** Runs ahead of what is shown, in parts of a character. */
  let cursor = 0;
  let steppedAt = -Infinity;

  const noteGrowth = (now: number) => noteArrival(playout, now, Math.max(0, (text?.length ?? 0) - Math.max(cursor, shown)));

  return {
    /** So much of the text is on screen. */
    noteDrawing(drawn: string, length: number, now = performance.now()) {
      const grown = text === null ? 0 : drawn.length - text.length;
      text = drawn;
      shown = length;
      if (grown > 0) noteGrowth(now);
      if (grown >= 0) return;
      playout = createPlayout();
      cursor = 0;
    },
    /** Whether text that has arrived comes into view with the next words. Otherwise it has to be drawn by itself. */
    takes(arrived: string, now = performance.now()): boolean {
      if (text === null || shown >= text.length || arrived.length <= text.length) return false;
      text = arrived;
      noteGrowth(now);
      return true;
    },
    /** The text by now, and how much of it is to be seen. */
    step({ live, now, dt }: Frame) {
      const source = text ?? '';
      const base = Math.min(Math.max(cursor, shown), source.length);
      cursor = base + advance(playout, dt, source.length - base, !live);
      const end = cursor >= source.length ? source.length : lastWordEnd(source, shown, Math.floor(cursor));
      if (end === shown || now - steppedAt < SHOW_STEP_MS) return { text: source, shown };
      steppedAt = now;
      return { text: source, shown: end };
    },
    pace(): FadePace {
      if (playout.speed >= FLOOD) return 'flood';
      return playout.speed >= BRISK ? 'brisk' : 'calm';
    },
  };
}

export type RevealClock = ReturnType<typeof createRevealClock>;

const PACES: readonly FadePace[] = ['calm', 'brisk', 'flood'];

export const fasterPace = (one: FadePace, other: FadePace) => (PACES.indexOf(other) > PACES.indexOf(one) ? other : one);
