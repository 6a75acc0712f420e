import type { SecretField } from './secret-field';

/** Some browsers don't say that a field has gone while it had the focus. */
const LOOK_MS = 500;

let field: HTMLElement | null = null;
let timer: ReturnType<typeof setInterval> | undefined;
const listeners = new Set<() => void>();

function look() {
  const { activeElement } = document;
  if (activeElement instanceof HTMLIFrameElement) {
    // A page took it in the moment before it was ended. What is typed next would else be taken for a message.
    setTimeout(() => field?.focus({ preventScroll: true }));
    return;
  }
  const next = activeElement instanceof HTMLElement && 'secret' in activeElement.dataset ? activeElement : null;
  if (next === field) return;
  field = next;
  clearInterval(timer);
  if (field) timer = setInterval(look, LOOK_MS);
  for (const listener of listeners) listener();
}

// Pages are also drawn where there is no window.
if (typeof window !== 'undefined') {
  document.addEventListener('focusin', look, true);
  document.addEventListener('focusout', () => setTimeout(look), true);
  window.addEventListener('blur', look);
}

export const secretField: SecretField = {
  mark: { dataSet: { secret: '' } },
  isTyped: () => field !== null,
  subscribe(listener) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
};
