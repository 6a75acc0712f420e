import { record } from '@/foundation/readers';
import type { Answer } from '@/message/questions';
import type { ServerRow } from '@/message/server-row';
import { lastWritten } from '@/message/written';

import { isStillIn } from './editions';
import type { OutboxEntry } from './outbox';

const phasesOf = ({ phases }: ServerRow): readonly unknown[] => (Array.isArray(phases) ? phases : []);

const openPhaseOf = (row: ServerRow) =>
  phasesOf(row).findLast((phase) => {
    const { kind, pending, answered } = record(phase) ?? {};
    return kind === 'question' && !pending && !answered;
  });

/** A reply with its open question answered. */
export function answered(row: ServerRow, answers: readonly Answer[]): ServerRow {
  const open = openPhaseOf(row);
  return open ? { ...row, phases: phasesOf(row).map((phase) => (phase === open ? { ...open, answers, answered: true } : phase)) } : row;
}

/** Whether a thread still asks what these answers are for. It doesn't once it goes on, from whatever device. */
export function isStillAsked(rows: readonly ServerRow[], { messageId, streamId }: Pick<OutboxEntry, 'messageId' | 'streamId'>): boolean {
  const last = lastWritten(rows);
  return last !== undefined && last.id === messageId && openPhaseOf(last) !== undefined && (streamId === undefined || isStillIn(last, streamId));
}

/** What somebody has answered, without the questions. */
export const wordsIn = (answers: readonly Answer[]) =>
  answers.flatMap(({ selected = [], text = '' }) => [...selected, text].filter(Boolean).join(', ') || []).join('\n');
