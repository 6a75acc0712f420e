/** In milliseconds: how long an idle moment is awaited at most, unless the caller has more time. */
const PATIENCE = 120;

/** Runs in the next idle moment after the coming frame. Gives what takes it back. */
export function whenIdle(run: () => void, patience = PATIENCE): () => void {
  let idle: number | undefined;
  const frame = requestAnimationFrame(() => {
    // Safari lacks it.
    if (typeof requestIdleCallback === 'function') idle = requestIdleCallback(run, { timeout: patience });
    else run();
  });
  return () => {
    cancelAnimationFrame(frame);
    if (idle !== undefined) cancelIdleCallback(idle);
  };
}
