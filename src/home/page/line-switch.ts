import { useEffect, useState } from 'react';

import type { LinePart } from './greetings';

/** How long the mark and the words of the other kind of chat take to leave, in milliseconds. */
export const LEAVE_MS = 340;

/** What the greeting shows, beside its mark. */
export interface ShownLine {
  parts: readonly LinePart[];
  temporary: boolean;
}

interface Switching {
  current: ShownLine;
  /** What the chat showed before it became a temporary one, or stopped being one. */
  leaving: ShownLine | null;
  /** How often that has happened. */
  switches: number;
}

export const lineWords = ({ parts }: ShownLine) => parts.map(({ text }) => text).join('');

const isSame = (one: ShownLine, other: ShownLine) =>
  one.temporary === other.temporary && lineWords(one) === lineWords(other);

function followLine(before: Switching, line: ShownLine): Switching {
  const { current, switches } = before;
  if (isSame(current, line)) return before;
  // Other words for the same kind of chat just take the place of the old ones.
  if (current.temporary === line.temporary) return { ...before, current: line };
  return { current: line, leaving: current, switches: switches + 1 };
}

export function useLineSwitch(line: ShownLine): Switching {
  const [state, setState] = useState<Switching>({ current: line, leaving: null, switches: 0 });
  const next = followLine(state, line);
  if (next !== state) setState(next);

  const { leaving } = next;
  useEffect(() => {
    if (!leaving) return;
    const gone = setTimeout(() => setState((now) => ({ ...now, leaving: null })), LEAVE_MS);
    return () => clearTimeout(gone);
  }, [leaving]);

  return next;
}
