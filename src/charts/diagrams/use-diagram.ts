import { useReducer, useState } from 'react';

import type { Drawing, Failure } from './drawing';
import type { DiagramLook } from './look';
import { stageKey } from './stage-key';
import { keepDrawing, keptDrawing } from './stage-memory';

/** What the page made of a source. */
type Outcome = { source: string; lookId: string } & ({ drawing: Drawing } | { reason: Failure });

/** What is known of a diagram's drawing. Without a source there is nothing to draw yet. */
export function useDiagram(source: string | null, look: DiagramLook) {
  // The kept drawings change without a word.
  'use no memo';
  const [last, setLast] = useState<Outcome | null>(null);
  const [attempt, raiseAttempt] = useReducer((before: number) => before + 1, 0);

  const outcome = last?.source === source ? last : null;
  const made = outcome && 'drawing' in outcome ? outcome.drawing : null;
  const drawing = source === null ? null : (keptDrawing(source) ?? made);
  const current = drawing?.lookId === look.id ? drawing : null;
  const failure = !current && outcome && 'reason' in outcome && outcome.lookId === look.id ? outcome.reason : null;

  return {
    key: source === null ? null : stageKey(source),
    /** In any look. */
    drawing,
    /** In the present one. */
    current,
    failure,
    attempt,
    onDrawn(next: Drawing) {
      if (source === null) return;
      keepDrawing(source, next);
      setLast({ source, lookId: next.lookId, drawing: next });
    },
    onFailed(reason: Failure) {
      if (source !== null) setLast({ source, lookId: look.id, reason });
    },
    retry() {
      setLast(null);
      raiseAttempt();
    },
  };
}
