import { firstWordEnd } from '@/foundation/word-ends';
import type { FadePace } from '@/prose/fade-clock';

/** Text that arrives in a larger jump than this was written while nobody looked. */
export const CAUGHT_UP_FROM = 400;

interface RevealState {
  text: string;
  /** How many of its characters are shown. */
  shown: number;
  /** The text grows before the person's eyes, so its jumps are played out too. */
  hasGrown: boolean;
  pace: FadePace;
  /** What was shown before the text got shorter: when it comes back, as after a failed reply is carried on, it is there at once. */
  known: string;
}

/** What a text holds at first is shown, unless it is to start `empty`. `fresh`: it began before the person's eyes. */
export const startReveal = (text: string, fresh: boolean, empty = false): RevealState => ({
  text,
  shown: empty ? 0 : text.length,
  hasGrown: fresh,
  pace: 'calm',
  known: '',
});

/** What is shown as soon as the text has changed. The rest follows with the frames, or at once with `instant`. */
export function followText(state: RevealState, text: string, instant: boolean): RevealState {
  const next = text === state.text ? state : withText(state, text);
  return instant && next.shown < text.length ? { ...next, shown: text.length } : next;
}

function withText(state: RevealState, text: string): RevealState {
  const { text: before, shown, hasGrown, known } = state;
  const grown = text.length - before.length;
  if (grown < 0) {
    return { ...state, text, shown: Math.min(shown, text.length), hasGrown: false, known: before.slice(0, shown) };
  }
  if (known.startsWith(text)) return { ...state, text, shown: text.length };
  const next = { ...state, text, hasGrown: hasGrown || grown > 0, known: '' };
  if (known && text.startsWith(known)) return { ...next, shown: Math.max(shown, known.length) };
  if (!hasGrown && grown > CAUGHT_UP_FROM) return { ...next, shown: text.length };
  // The first new word doesn't wait for a frame.
  if (grown > 0 && shown >= before.length) return { ...next, shown: firstWordEnd(text, before.length) };
  return next;
}
