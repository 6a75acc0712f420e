import * as haptics from '@/foundation/haptics';
import { createStore, type Store } from '@/foundation/store';

import type { Field } from './error-words';
import type { Feedback, StepFailure, StepResult } from './step';

interface TaskState<Label> {
  /** The step in flight. */
  busy: Label | null;
  /** What to say of the last failure. */
  feedback: Feedback | null;
}

interface TaskRunner<Label> {
  state: Pick<Store<TaskState<Label>>, 'get' | 'subscribe'>;
  /** Runs a step, unless one is in flight. A step without a result ends silently. */
  run<Gained>(
    label: Label,
    step: () => Promise<StepResult<Gained> | undefined>,
    on?: { onSuccess?(result: { ok: true } & Gained): void; onFailure?(result: StepFailure): void },
  ): Promise<void>;
  show(feedback: Feedback): void;
  /** Takes back what was said of this input, or of the whole form when it is null. */
  clear(field: Field | null): void;
  reset(): void;
}

/** Runs the steps of one screen, one at a time, and keeps what there is to show of them. */
export function createTaskRunner<Label extends string>(): TaskRunner<Label> {
  const state = createStore<TaskState<Label>>({ busy: null, feedback: null });
  const setFeedback = (feedback: Feedback | null) =>
    state.set((current) => (current.feedback === feedback ? current : { ...current, feedback }));

  function show(feedback: Feedback) {
    haptics.fail();
    setFeedback(feedback);
  }

  return {
    state,
    show,
    async run(label, step, on) {
      if (state.get().busy !== null) return;
      state.set({ busy: label, feedback: null });
      try {
        const result = await step();
        if (!result) return;
        if (result.ok) {
          on?.onSuccess?.(result);
        } else {
          show(result.feedback);
          on?.onFailure?.(result);
        }
      } finally {
        state.set((current) => ({ ...current, busy: null }));
      }
    },
    clear(field) {
      if (state.get().feedback?.field === field) setFeedback(null);
    },
    reset: () => setFeedback(null),
  };
}
