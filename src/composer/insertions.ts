import { clamp } from '@/foundation/clamp';

import type { Edited } from './draft-edits';
import type { Selection } from './draft';

/** A piece that was put into a text at once. */
export interface Insertion {
  start: number;
  text: string;
  /** What it took the place of. */
  replaced: string;
}

/** What turned one text into the next. Where a selection was replaced, only the selection tells equal letters apart. */
export function findInsertion(previous: string, next: string, selection: Selection | null): Insertion | null {
  return (selection && insertedOver(previous, next, selection)) ?? insertedAnywhere(previous, next);
}

function insertedOver(previous: string, next: string, { start, end }: Selection): Insertion | null {
  const [from = 0, to = 0] = [start, end].map((at) => clamp(at, 0, previous.length)).sort((one, other) => one - other);
  const length = next.length - (previous.length - (to - from));
  const fits = length > 0 && next.startsWith(previous.slice(0, from)) && next.endsWith(previous.slice(to));
  return fits ? { start: from, text: next.slice(from, from + length), replaced: previous.slice(from, to) } : null;
}

/** Whether a place lies within one character that takes two units, such as an emoji. */
const splitsPair = (text: string, at: number) => /^[\uD800-\uDBFF][\uDC00-\uDFFF]$/.test(text.slice(at - 1, at + 1));

function insertedAnywhere(previous: string, next: string): Insertion | null {
  const shorter = Math.min(previous.length, next.length);
  let start = 0;
  while (start < shorter && previous[start] === next[start]) start += 1;
  if (splitsPair(previous, start) || splitsPair(next, start)) start -= 1;

  let tail = 0;
  while (tail < shorter - start && previous.at(-1 - tail) === next.at(-1 - tail)) tail += 1;
  if (splitsPair(previous, previous.length - tail) || splitsPair(next, next.length - tail)) tail -= 1;

  const text = next.slice(start, next.length - tail);
  return text ? { start, text, replaced: previous.slice(start, previous.length - tail) } : null;
}

/** Takes a piece out again, wherever it stands by now. Null when it is gone. */
export function withoutInsertion(current: string, { start, text, replaced }: Insertion): Edited | null {
  const at = current.startsWith(text, start) ? start : current.indexOf(text);
  if (at < 0) return null;
  const head = current.slice(0, at) + replaced;
  return { text: head + current.slice(at + text.length), caret: head.length };
}
