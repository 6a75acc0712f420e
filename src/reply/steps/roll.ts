import { piecesOf } from './text-pieces';

/** A piece of a rolling text, and how it is drawn. */
export interface Letter {
  key: string;
  text: string;
  /** `spacer`: unseen, only to keep its place. */
  motion: 'rest' | 'in' | 'out' | 'spacer';
  delayMs: number;
}

/** A text whose words give way to new ones. */
export interface Roll {
  text: string;
  /** A new tone changes the whole text, even when the words stay. */
  tone: string;
  /** How often it has changed. */
  count: number;
  letters: readonly Letter[];
  /** The text before, on its way out. */
  leaving: readonly Letter[];
  /** The room that the leaving text was cut to. */
  leavingWidth: number | null;
}

/** Each piece starts a little after the one before it, and the last one in time. */
const IN = { stepMs: 14, spreadMs: 240 };
/** The last piece leaves at most so long after the first. */
export const LEAVE_SPREAD_MS = 120;
const OUT = { stepMs: 8, spreadMs: LEAVE_SPREAD_MS };

const delayOf = ({ stepMs, spreadMs }: typeof IN, place: number, count: number) => place * Math.min(stepMs, spreadMs / count);

export const firstRoll = (text: string, tone: string): Roll => ({
  text,
  tone,
  count: 0,
  letters: piecesOf(text).map((piece, index) => ({ key: `0:${index}`, text: piece, motion: 'rest', delayMs: 0 })),
  leaving: [],
  leavingWidth: null,
});

/**
 * The roll from one text to the next. The start that both share stands still. `cutTo`: the room of an old text that was
 * wider. It leaves as it was seen, in one piece.
 */
export function nextRoll(before: Roll, text: string, tone: string, cutTo: number | null = null): Roll {
  const count = before.count + 1;
  const isCut = cutTo !== null;
  const old = isCut && before.text !== '' ? [before.text] : before.letters.map((letter) => letter.text);
  const pieces = piecesOf(text);
  const isSame = !isCut && tone === before.tone;
  const kept = isSame ? sharedStart(old, pieces) : 0;
  return {
    text,
    tone,
    count,
    letters: [
      ...before.letters.slice(0, kept),
      ...pieces.slice(kept).map((piece, place): Letter => {
        const delayMs = delayOf(IN, place, pieces.length - kept);
        return { key: `${count}:${kept + place}`, text: piece, motion: 'in', delayMs };
      }),
    ],
    leavingWidth: cutTo,
    leaving:
      old.length === kept
        ? []
        : old.map((piece, place): Letter => {
            const key = `g${count}:${place}`;
            if (place < kept) return { key, text: piece, motion: 'spacer', delayMs: 0 };
            return { key, text: piece, motion: 'out', delayMs: delayOf(OUT, place - kept, old.length - kept) };
          }),
  };
}

function sharedStart(one: readonly string[], other: readonly string[]): number {
  const end = one.findIndex((piece, index) => piece !== other[index]);
  return end < 0 ? one.length : end;
}
