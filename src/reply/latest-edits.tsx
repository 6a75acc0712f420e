import { createContext, useContext, useMemo, useState, type ReactNode } from 'react';

import type { ChatMessage } from '@/message/message';
import type { Phase } from '@/message/phases';
import type { DrawnRow } from '@/thread-data/merge-rows';

/** By document or page, the place of the step that edited it last. */
type LatestEdits = ReadonlyMap<string, string>;

const placeOf = (messageId: string, phaseIndex: number) => `${messageId}#${phaseIndex}`;

/** The document or page that a step edited. */
function editedId(phase: Phase): string | undefined {
  if (phase.kind !== 'document' && phase.kind !== 'html') return undefined;
  if (phase.ok === false || phase.error !== undefined) return undefined;
  return phase.kind === 'document' ? phase.documentId : phase.htmlId;
}

export function collectLatestEdits(messages: readonly ChatMessage[]): LatestEdits {
  const latest = new Map<string, string>();
  for (const message of messages) {
    if (message.role !== 'assistant') continue;
    message.phases.forEach((phase, index) => {
      const id = editedId(phase);
      if (id !== undefined) latest.set(id, placeOf(message.id, index));
    });
  }
  return latest;
}

/** Whether a later step edited the same thing again. */
export function isPastEdit(latest: LatestEdits, messageId: string, phaseIndex: number, phase: Phase): boolean {
  const id = editedId(phase);
  if (id === undefined || phase.pending) return false;
  return (latest.get(id) ?? placeOf(messageId, phaseIndex)) !== placeOf(messageId, phaseIndex);
}

const sameEdits = (one: LatestEdits, other: LatestEdits) =>
  one.size === other.size && [...one].every(([id, place]) => other.get(id) === place);

interface Edits {
  latest: LatestEdits;
  threadId: string | null;
}

const EditsContext = createContext<Edits>({ latest: new Map(), threadId: null });

interface ProviderProps {
  rows: readonly DrawnRow[];
  threadId: string | null;
  children: ReactNode;
}

/** Tells the replies of a thread which of their edits still stand: only those are shown as whole cards. */
export function LatestEditsProvider({ rows, threadId, children }: ProviderProps) {
  const [keep] = useState(createKeeper);
  const latest = useMemo(() => keep(collectLatestEdits(rows.map(({ message }) => message))), [keep, rows]);
  const edits = useMemo(() => ({ latest, threadId }), [latest, threadId]);
  return <EditsContext value={edits}>{children}</EditsContext>;
}

/** Gives the former edits for as long as nothing changed, so that no reply is drawn again for a new row. */
function createKeeper() {
  let kept: LatestEdits = new Map();
  return (next: LatestEdits) => {
    if (!sameEdits(kept, next)) kept = next;
    return kept;
  };
}

/** Gives the test for past edits among the steps of a message. */
export function usePastEdits(messageId: string): (phase: Phase, phaseIndex: number) => boolean {
  const { latest } = useContext(EditsContext);
  return useMemo(() => (phase, phaseIndex) => isPastEdit(latest, messageId, phaseIndex, phase), [latest, messageId]);
}

/** The thread that the replies around belong to. */
export const useEditsThread = () => useContext(EditsContext).threadId;
