import { useMemo } from 'react';

import { useSteadyCallback } from '@/foundation/steady-callback';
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
}

const NO_ROWS: readonly PaletteRow[] = [];

/** What is offered for the "@" or "/" that the caret's word begins with. */
export function useCommandPalette({ text, caret, focused, targets, ranges, actions, onReplace }: Options): Palette {
  const trigger = focused ? openTrigger(text, caret, ranges) : null;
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

  return useMemo(() => ({ open: rows.length > 0, rows, choose }), [rows, choose]);
}

/** None at the end of a name that is complete. */
function openTrigger(text: string, caret: number | null, ranges: readonly MentionRange[]) {
  if (caret === null || caret > text.length) return null;
  const trigger = detectCommandTrigger(text, caret);
  const isNamed = trigger && ranges.some(({ start, end }) => start === trigger.start && end === caret);
  return isNamed ? null : trigger;
}
