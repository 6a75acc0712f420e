import { useEffect, useState } from 'react';
import { useFrameCallback, useSharedValue, type FrameInfo } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { clamp } from '@/foundation/clamp';
import { lerp } from '@/foundation/lerp';
import { useReducedMotion } from '@/foundation/reduced-motion';
import { useSteadyCallback } from '@/platform/steady-callback';

import { captionClock, captions } from '../signals';
import { createGlide, resetGlide, stepGlide } from './caption-glide';
import { CaptionPlacement, type PlacedWord } from './caption-placement';

const FRAME_MS = 16;
const LONGEST_STEP = 0.05;
/** How fast the line comes and goes, per second. */
const SHOW_RATE = 8;

/** What the strip needs of the font in which it is drawn. */
interface CaptionFont {
  measure: (text: string) => number;
  space: number;
  /** Whether it has a sign for each letter. */
  knows: (text: string) => boolean;
}

interface Options {
  font: CaptionFont;
  width: number;
  running: boolean;
  onShowing?: (isShowing: boolean) => void;
}

const NOTHING = { words: [] as readonly PlacedWord[], isKnown: true };

/** Moves the words of a call along a line, so that the one being spoken stands in its middle. */
export function useCaptionStrip({ font, width, running, onShowing }: Options) {
  const isReduced = useReducedMotion();
  const [drawn, setDrawn] = useState(NOTHING);
  const [lit, setLit] = useState(0);
  const tell = useSteadyCallback((isNow: boolean) => onShowing?.(isNow));

  const showing = useSharedValue(false);
  const target = useSharedValue(0);
  const places = useSharedValue<{ first: number; centres: readonly number[] }>({ first: 0, centres: [] });
  const glide = useSharedValue(createGlide());
  const nearest = useSharedValue(0);
  const shown = useSharedValue(0);
  const shift = useSharedValue(0);

  useEffect(() => {
    if (!running) return;
    const placement = new CaptionPlacement(font.measure, font.space);
    let isShowing = false;
    let spoken = 0;
    const show = (isNow: boolean) => {
      if (isNow === isShowing) return;
      isShowing = isNow;
      showing.set(isNow);
      tell(isNow);
    };
    const read = () => {
      request = requestAnimationFrame(read);
      const view = captions.view(captionClock());
      const word = view.words[Math.floor(view.focus)];
      if (!view.present || !word) return show(false);
      if (!isShowing) placement.restart();
      const placed = placement.update(view);
      if (placed) {
        places.set({ first: placed.first, centres: placed.centres });
        setDrawn({ words: placed.words, isKnown: view.words.every(({ text }) => font.knows(text)) });
      }
      if (word.id !== spoken) target.set(word.id);
      spoken = word.id;
      show(true);
    };
    let request = requestAnimationFrame(read);
    return () => {
      cancelAnimationFrame(request);
      show(false);
    };
  }, [font, places, running, showing, target, tell]);

  const step = ({ timestamp, timeSincePreviousFrame }: FrameInfo) => {
    'worklet';
    const passed = Math.min((timeSincePreviousFrame ?? FRAME_MS) / 1000, LONGEST_STEP);
    shown.set(lerp(shown.get(), showing.get() ? 1 : 0, 1 - Math.exp(-passed * SHOW_RATE)));
    if (!showing.get()) return resetGlide(glide.get());
    const { first, centres } = places.get();
    if (centres.length === 0 || target.get() === 0) return;

    const at = stepGlide(glide.get(), target.get(), timestamp, isReduced);
    const last = centres.length - 1;
    const place = clamp(at - first, 0, last);
    const whole = Math.floor(place);
    shift.set(width / 2 - lerp(centres[whole]!, centres[Math.min(whole + 1, last)]!, place - whole));
    const near = Math.round(at);
    if (near === nearest.get()) return;
    nearest.set(near);
    scheduleOnRN(setLit, near);
  };
  const clock = useFrameCallback(step, false);
  useEffect(() => clock.setActive(running), [clock, running]);

  return { ...drawn, lit, shown, shift };
}
