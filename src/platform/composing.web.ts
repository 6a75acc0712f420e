import type { composing as phone } from './composing';

let isComposing = false;
const listeners = new Set<() => void>();
let ending: ReturnType<typeof setTimeout> | undefined;

function note(now: boolean) {
  clearTimeout(ending);
  if (now === isComposing) return;
  isComposing = now;
  for (const listener of listeners) listener();
}
window.addEventListener('compositionstart', () => note(true), true);
window.addEventListener('compositionend', () => {
  // Some browsers tell of the whole word only after its end.
  ending = setTimeout(() => note(false));
}, true);

export const composing = {
  get: () => isComposing,
  subscribe(listener) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
} satisfies typeof phone;
