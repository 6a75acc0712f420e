import { useEffect, useLayoutEffect, useState } from 'react';

import { useReducedMotion } from '@/foundation/reduced-motion';
import { useAppActive } from '@/foundation/visibility';
import { useSteadyCallback } from '@/platform/steady-callback';
import type { FadePace } from '@/prose/fade-clock';

import { fasterPace, type RevealClock } from './reveal-clock';
import { followText, startReveal } from './reveal-state';

/** After a pause of the app a frame counts as no longer than this. */
const FRAME_MAX_MS = 100;
const CALMS_AFTER_MS = 600;

interface Reveal {
  /** The part of the text to show. */
  text: string;
  /** All of it is shown. */
  caughtUp: boolean;
  pace: FadePace;
}

interface Options {
  /** Plays out what the text holds at first, too. */
  startEmpty?: boolean;
  /** Shows everything as soon as it is there. */
  immediate?: boolean;
}

/** Turns the bursts in which a text arrives into words that appear at a steady speed. */
export function useReveal(source: string, live: boolean, clock: RevealClock, fresh = true, options: Options = {}): Reveal {
  const { startEmpty = false, immediate = false } = options;
  const isReduced = useReducedMotion();
  const isSeen = useAppActive();
  const [state, setState] = useState(() => startReveal(source, fresh, startEmpty));
  const current = followText(state, source, immediate || isReduced || !isSeen);
  if (current !== state) setState(current);
  const { shown, pace } = current;
  const isBehind = shown < source.length;

  useLayoutEffect(() => clock.noteDrawing(source, shown), [clock, source, shown]);

  const playFrame = useSteadyCallback((now: number, dt: number) => {
    const next = clock.step({ live, now, dt });
    const nextPace = fasterPace(pace, clock.pace());
    if (next.shown !== shown || nextPace !== pace) setState((latest) => ({ ...latest, ...next, pace: nextPace }));
  });
  useEffect(() => {
    if (!isBehind) return undefined;
    let last: number | null = null;
    let frame = 0;
    const play = (now: number) => {
      playFrame(now, last === null ? 0 : Math.min(now - last, FRAME_MAX_MS));
      last = now;
      frame = requestAnimationFrame(play);
    };
    frame = requestAnimationFrame(play);
    return () => cancelAnimationFrame(frame);
  }, [isBehind, playFrame]);

  useEffect(() => {
    if (isBehind || pace === 'calm') return undefined;
    const timer = setTimeout(() => setState((latest) => ({ ...latest, pace: 'calm' })), CALMS_AFTER_MS);
    return () => clearTimeout(timer);
  }, [isBehind, pace]);

  return { text: isBehind ? source.slice(0, shown) : source, caughtUp: !isBehind, pace };
}
