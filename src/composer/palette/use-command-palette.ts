import { useMemo, useState } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';
import type { ListKey } from '@/platform/real-keyboard';
import type { MentionTarget } from '@/store/mentionables';

import { detectCommandTrigger } from '../draft-edits';
import { paletteRows, type PaletteActions, type PaletteRow } from './palette-rows';
import type { MentionRange } from './use-composer-mentions';

interface Options {
  text: string;
  caret: number | null;
  focused: boolean;
  targets: readonly MentionTarget[];
  /** Where the text names some of them. */
  ranges: readonly MentionRange[];
  actions: PaletteActions;
  onReplace: (text: string, caret: number) => void;
}

export interface Palette {
  open: boolean;
  rows: readonly PaletteRow[];
  choose: (row: PaletteRow) => void;
  /** The id of the row that the keys have moved to. */
  marked: string | null;
  /** Whether the list took the key. */
  takeKey: (key: ListKey) => boolean;
}

const NO_ROWS: readonly PaletteRow[] = [];

/** What is offered for the "@" or "/" that the caret's word begins with. */
export function useCommandPalette({ text, caret, focused, targets, ranges, actions, onReplace }: Options): Palette {
  const begun = focused ? openTrigger(text, caret, ranges) : null;
  /** Where a word begins whose list was put away. */
  const [left, setLeft] = useState<number | null>(null);
  if (left !== null && begun?.start !== left) setLeft(null);
  const trigger = begun?.start === left ? null : begun;
  const char = trigger?.char;
  const query = trigger?.query ?? '';
  const rows = useMemo(
    () => (char ? paletteRows({ char, query }, targets, actions) : NO_ROWS),
    [char, query, targets, actions],
  );

  const choose = useSteadyCallback(({ insert, run }: PaletteRow) => {
    if (!trigger) return;
    const { start } = trigger;
    const before = text.slice(0, start);
    const after = text.slice(start + 1 + trigger.query.length);
    if (insert === '') onReplace(before + after, start);
    else onReplace(before + insert + (after.startsWith(' ') ? '' : ' ') + after, start + insert.length + 1);
    run?.();
  });

  const [held, setHeld] = useState<string | null>(null);
  if (!trigger && held !== null) setHeld(null);
  const place = rows.findIndex(({ id }) => id === held);
  const marked = rows[place]?.id ?? null;
  const takeKey = useSteadyCallback((key: ListKey) => {
    const row = rows[place];
    if (key === 'choose') {
      // Until a row is marked, the key is the field's.
      if (row) choose(row);
      return row !== undefined;
    }
    if (key === 'leave') {
      if (trigger && rows.length > 0) setLeft(trigger.start);
      return rows.length > 0;
    }
    const next = key === 'next' ? place + 1 : Math.max(place, 0) - 1;
    setHeld(rows.at(next % rows.length)?.id ?? null);
    return rows.length > 0;
  });

  return useMemo(() => ({ open: rows.length > 0, rows, choose, marked, takeKey }), [rows, choose, marked, takeKey]);
}

/** None at the end of a name that is complete. */
function openTrigger(text: string, caret: number | null, ranges: readonly MentionRange[]) {
  if (caret === null || caret > text.length) return null;
  const trigger = detectCommandTrigger(text, caret);
  const isNamed = trigger && ranges.some(({ start, end }) => start === trigger.start && end === caret);
  return isNamed ? null : trigger;
}
