import type { MutationContext } from '../backend/functions';
import type { Attachment, Message, Phase } from './rows';

type Fields = Record<string, unknown>;

/** A step of a reply, such as a search: how it stands while under way, for how long, and what it has when done. */
export type Step = {
  step: Phase;
  /** What it has only once it has begun. */
  begins?: (ctx: MutationContext, reply: Message) => Fields;
  takes?: number;
  /** The step waits for the person instead of taking a time. Gives the words with which the reply then goes on. */
  waitsFor?: (ctx: MutationContext, reply: Message) => string | undefined;
  done?: Fields | ((ctx: MutationContext, begun: Phase) => Fields);
};

/** Text that arrives all at once, so many milliseconds after what comes before it. */
type Burst = { burst: string; after: number };

export type Part =
  | string
  | Burst
  | Step
  /** The reply begins the step with this place in its plan, or has done with the plan when there is none. */
  | { turnsTo: number }
  /** Files that the reply hands over as its own, as a painting model does. */
  | { attaches: (ctx: MutationContext) => Attachment[]; takes: number }
  /** The reply breaks off here. When it is carried on, it goes on behind this. */
  | { ends: 'error' | 'stopped'; words?: string | (() => string) };

export type Reply = {
  /** One line for the list that "show" gives. */
  about: string;
  /** The title of a thread that begins with this reply. */
  title?: string;
  /** What the assistant thinks before it answers. */
  thought?: string;
  /** The words in which the home page suggests to ask for it, beside an icon. */
  starter?: { prompt: string; icon: string };
  /** Other words that it answers. */
  answers?: string;
  parts: Part[];
};

const isText = (part: Part): part is string | Burst => typeof part === 'string' || 'burst' in part;

/** The parts still to come of a reply whose text reaches as far as `written`, with so many steps behind it. */
export function restOf(parts: readonly Part[], written: string, stepsDone: number): Part[] {
  let left = written;
  let steps = stepsDone;
  for (const [index, part] of parts.entries()) {
    if (isText(part)) {
      const text = typeof part === 'string' ? part : part.burst;
      if (text.length > left.length && text.startsWith(left)) return [text.slice(left.length), ...parts.slice(index + 1)];
      // The text is not this reply's any more: it was steered elsewhere.
      if (!left.startsWith(text)) return ['\n\nThat is as far as this reply goes.'];
      left = left.slice(text.length);
    } else if ('step' in part && steps > 0) {
      steps -= 1;
    } else if (!('ends' in part) && left === '' && steps === 0) {
      return parts.slice(index);
    }
  }
  return [];
}

/** A thought arrives sentence by sentence, each after this time. */
export const SENTENCE_TAKES = 350;
export const sentencesOf = ({ text }: Phase): string[] => String(text).match(/\S[^.!?]*[.!?]*\s*/g) ?? [];

/** Cuts a text into the pieces in which it arrives, each with the time before it. The cuts are the same each time. */
export function* piecesOf(text: string): Generator<{ text: string; wait: number }> {
  let seed = 7;
  const between = (least: number, most: number) => {
    seed = (seed * 1103515245 + 12345) % 2 ** 31;
    return least + Math.floor((seed / 2 ** 31) * (most - least + 1));
  };
  for (let start = 0; start < text.length; ) {
    let end = start + between(5, 60);
    // Paragraphs end with a piece, so that a steering message can come in between.
    const paragraphEnd = text.indexOf('\n\n', start + 3) + 2;
    if (paragraphEnd > 1 && paragraphEnd < end) end = paragraphEnd;
    if (/[\ud800-\udbff]/.test(text.charAt(end - 1))) end += 1;
    yield { text: text.slice(start, end), wait: between(50, 150) };
    start = end;
  }
}
