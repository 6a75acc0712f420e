import { splitDrawnFences, type FencePart } from '@/blocks/drawn-fences';
import { fenceAfter, lineAt } from '@/foundation/fences';
import { beginsWith } from '@/prose/begins-with';

import { splitMediaLines, type LinePart } from './media-lines';

/** Prose, and what is drawn in its place. */
export type TextPart = LinePart | Exclude<FencePart, { type: 'text' }>;

/** Cuts a stretch of a reply's text that begins at `offset`. `grows`: more may be written at its end. */
export type CutText = (text: string, offset: number, grows: boolean) => readonly TextPart[];

export const cutText: CutText = (text, offset, grows) => {
  const pieces = splitDrawnFences(text, offset);
  return pieces.flatMap((piece): TextPart[] =>
    piece.type === 'text' ? splitMediaLines(piece.text, piece.start, grows && piece === pieces.at(-1)) : [piece],
  );
};

interface Stretch {
  text: string;
  grows: boolean;
  parts: readonly TextPart[];
  /** How much of it nothing that follows can change, and the parts of that. */
  settled: number;
  settledParts: readonly TextPart[];
}

/** Cuts the text of one reply again and again as it grows, reading only what is new. */
export function createTextCutter(): CutText {
  const stretches = new Map<number, Stretch>();

  return (text, offset, grows) => {
    // Between two phases in one place. The text that begins there is another one.
    if (text === '') return [];
    const known = stretches.get(offset);
    if (known?.text === text && known.grows === grows) return known.parts;

    const goesOn = known && beginsWith(text, known.text.slice(0, known.settled));
    const from = goesOn ? known.settled : 0;
    const before = goesOn ? known.settledParts : [];
    const rest = text.slice(from);
    const parts = join(before, cutText(rest, offset + from, grows));
    const more = settledLength(rest);
    const settledParts = more > 0 ? join(before, cutText(rest.slice(0, more), offset + from, false)) : before;
    stretches.set(offset, { text, grows, parts, settled: from + more, settledParts });
    return parts;
  };
}

/** Up to its last whole line outside of code, a text stays as it is cut. */
function settledLength(text: string): number {
  let settled = 0;
  let code = '';
  for (let start = 0; start < text.length; ) {
    const { line, next, isOpen } = lineAt(text, start);
    if (isOpen) break;
    code = fenceAfter(line, code);
    if (!code) settled = next;
    start = next;
  }
  return settled;
}

/** Puts the parts of two texts together that follow each other. Prose goes on across the cut. */
function join(before: readonly TextPart[], after: readonly TextPart[]): readonly TextPart[] {
  const last = before.at(-1);
  const [first, ...others] = after;
  const isOneText = last?.type === 'text' && first?.type === 'text' && last.start + last.text.length === first.start;
  return isOneText
    ? [...before.slice(0, -1), { ...last, text: last.text + first.text }, ...others]
    : [...before, ...after];
}
