/** Runs steps in the coming frames, until they are cancelled together. */
export function createFrames() {
  const pending = new Set<number>();

  const next = (run: () => void) => {
    const frame = requestAnimationFrame(() => {
      pending.delete(frame);
      run();
    });
    pending.add(frame);
  };

  /** Runs in the frame with this number, counted from 1. */
  const after = (count: number, run: () => void) => next(count > 1 ? () => after(count - 1, run) : run);

  return {
    next,
    after,
    cancel() {
      for (const frame of pending) cancelAnimationFrame(frame);
      pending.clear();
    },
  };
}
