import { phaseLabel } from '@/code/step-words/phase-label';
import { stackLabel } from '@/code/step-words/stack-label';
import { formatClock } from '@/foundation/time-words';
import type { Phase } from '@/message/phases';

import type { RenderItem } from '../render-item';
import { mergeThoughts } from '../steps/merge-thoughts';

type LogEntry = StepEntry | NoteEntry;

export interface StepEntry {
  type: 'step';
  key: string;
  phase: Phase;
  label: string;
  /** How long it took. Null when that is not known. */
  time: string | null;
}

/** What the reply wrote between its steps. */
interface NoteEntry {
  type: 'note';
  key: string;
  text: string;
  /** Where it begins in the reply's text. */
  start: number;
}

/** Everything that a reply did and said on its way to the answer, in order. */
export const workLog = (work: readonly RenderItem[]): LogEntry[] =>
  work.flatMap((item): LogEntry[] => {
    if (item.type === 'run') return mergeThoughts(item.phases).map((phase, index) => toStep(phase, `${item.key}:${index}`));
    const text = item.type === 'text' && item.text.trim();
    return text ? [{ type: 'note', key: item.key, text, start: item.start }] : [];
  });

function toStep(phase: Phase, key: string): StepEntry {
  const durationMs = 'durationMs' in phase ? phase.durationMs : undefined;
  return {
    type: 'step',
    key,
    phase,
    // The time beside it says for how long.
    label: phase.kind === 'thought' ? 'Thought' : phaseLabel(phase),
    time: durationMs && durationMs > 0 ? clockTime(durationMs) : null,
  };
}

export function workSummary(work: readonly RenderItem[]): string {
  const steps = work.flatMap((item) => (item.type === 'run' ? item.phases : []));
  return steps.length > 0 ? stackLabel(steps) : 'Notes';
}

/** Minutes and seconds, at least one second. */
export const clockTime = (ms: number) => formatClock(Math.max(1, Math.round(ms / 1000)));

/** The part of the line between the first and the last step that runs past an entry. */
export type RailPart = 'none' | 'start' | 'through' | 'end';

export function railParts(entries: readonly LogEntry[]): RailPart[] {
  const first = entries.findIndex(({ type }) => type === 'step');
  const last = entries.findLastIndex(({ type }) => type === 'step');
  return entries.map((_, index) => {
    if (first === last || index < first || index > last) return 'none';
    return index === first ? 'start' : index === last ? 'end' : 'through';
  });
}
