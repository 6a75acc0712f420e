import type { onceLifted as phone } from './once-lifted';

/** To browsers a finger has pressed only once it is lifted, and without a press they open no picker. */
export const onceLifted = ((act) => {
  const end = new AbortController();
  const options = { capture: true, signal: end.signal };
  addEventListener('pointerup', () => (end.abort(), act()), options);
  addEventListener('pointercancel', () => end.abort(), options);
}) satisfies typeof phone;
