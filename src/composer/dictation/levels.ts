import type { Samples } from '@/platform/microphone';

/** How loud the sound was, from 0 to 1, the newest last. */
export type Levels = readonly number[];

/** As many as the widest strip shows. */
export const LEVEL_HISTORY = 64;
/** Whoever is as loud as this speaks. */
export const SPEECH_PEAK_FLOOR = 0.02;
const SILENCE = 0.003;
/** How far a quiet voice stands out from the room that it speaks in. */
const SPEECH_TO_ROOM = 6;

export function levelOf(samples: Samples): number {
  if (samples.length === 0) return 0;
  let squares = 0;
  for (const sample of samples) squares += sample * sample;
  return Math.sqrt(squares / samples.length) / 32768;
}

export const pushLevel = (history: Levels, level: number): Levels => [...history.slice(1 - LEVEL_HISTORY), level];

/** `quietest` is the level of the room, where it is known. */
export function heardSpeech(peak: number, quietest: number | null): boolean {
  if (peak >= SPEECH_PEAK_FLOOR) return true;
  return peak >= SILENCE && quietest !== null && peak >= SPEECH_TO_ROOM * quietest;
}

/** How much of its full height a bar has. */
export function barShare(level: number): number {
  'worklet';
  return Math.min(1, Math.sqrt(4 * level));
}
