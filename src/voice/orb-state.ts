import type { OrbMood } from '@/app-state/voice-call';

/** Levels after `loudness`, times in milliseconds. */
interface Thresholds {
  start: number;
  hold: number;
  startAfter: number;
  stopAfter: number;
}

const ASSISTANT: Thresholds = { start: 0.12, hold: 0.05, startAfter: 90, stopAfter: 450 };
const PERSON: Thresholds = { start: 0.18, hold: 0.08, startAfter: 90, stopAfter: 650 };

/** So long after the person was last heard the assistant counts as thinking. */
const THINKS_FROM_MS = 380;
const THINKS_UNTIL_MS = 4000;

/** Spreads out the low levels in which speech lies. */
export const loudness = (level: number): number => Math.min(1, 1.5 * Math.sqrt(Math.max(0, level)));

/** Tells speech from short noises and short breaks. */
function createDetector({ start, hold, startAfter, stopAfter }: Thresholds) {
  let isOn = false;
  /** When it was last loud enough. */
  let since = 0;
  let candidate: number | null = null;
  return (level: number, now: number): boolean => {
    if (isOn) {
      if (level >= hold) since = now;
      else if (now - since >= stopAfter) isOn = false;
    } else if (level >= start) {
      candidate ??= now;
      if (now - candidate >= startAfter) {
        isOn = true;
        since = now;
        candidate = null;
      }
    } else {
      candidate = null;
    }
    return isOn;
  };
}

export interface Heard {
  connecting: boolean;
  muted: boolean;
  paused: boolean;
  /** The assistant is busy with a task. */
  working: boolean;
  inLevel: number;
  outLevel: number;
}

/** Makes the orb's mood out of what is heard. One lives for one call. */
export class OrbStateMachine {
  private readonly hearsAssistant = createDetector(ASSISTANT);
  private readonly hearsPerson = createDetector(PERSON);
  private lastHeardAt = -Infinity;

  update({ connecting, muted, paused, working, inLevel, outLevel }: Heard, now: number): OrbMood {
    const isSpeaking = this.hearsAssistant(outLevel, now);
    const isHeard = !muted && this.hearsPerson(inLevel, now);
    if (isHeard) this.lastHeardAt = now;
    if (isSpeaking) this.lastHeardAt = -Infinity;

    if (connecting) return 'asleep';
    if (isSpeaking) return 'speaking';
    if (muted || paused) return 'asleep';
    if (isHeard) return 'listening';
    const silence = now - this.lastHeardAt;
    return working || (silence >= THINKS_FROM_MS && silence < THINKS_UNTIL_MS) ? 'thinking' : 'idle';
  }
}
