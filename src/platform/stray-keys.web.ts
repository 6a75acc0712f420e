import type { onStrayKey as phone } from './stray-keys';

const TAKES_WORDS = 'input, textarea, select, [contenteditable]';

/** What comes with AltGr looks as if it came with both of the other keys. Space presses buttons and scrolls. */
const writes = ({ key, ctrlKey, altKey, metaKey }: KeyboardEvent) =>
  key.length === 1 && key !== ' ' && ctrlKey === altKey && !metaKey;
const pastes = ({ key, ctrlKey, metaKey }: KeyboardEvent) => (ctrlKey || metaKey) && key.toLowerCase() === 'v';

export const onStrayKey = ((listener) => {
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.defaultPrevented || !(writes(event) || pastes(event))) return;
    if (document.activeElement?.closest(TAKES_WORDS) || document.querySelector('dialog:modal')) return;
    listener();
  };
  window.addEventListener('keydown', onKeyDown);
  return () => window.removeEventListener('keydown', onKeyDown);
}) satisfies typeof phone;
