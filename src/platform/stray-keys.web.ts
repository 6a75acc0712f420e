import { FIELDS } from './page/controls';
import { addLayer } from './page/keys';
import type { onStrayKey as phone } from './stray-keys';

/** What comes with AltGr looks as if it came with both of the other keys. Space presses buttons and scrolls. */
const writes = ({ key, ctrlKey, altKey, metaKey }: KeyboardEvent) =>
  key.length === 1 && key !== ' ' && ctrlKey === altKey && !metaKey;
const pastes = ({ key, ctrlKey, metaKey }: KeyboardEvent) => (ctrlKey || metaKey) && key.toLowerCase() === 'v';

/** Choices may have a field for other words beside them. Once one is made, such words would take its place. */
function fieldBeside(focused: Element | null) {
  const choices = focused?.closest('[role=radiogroup], [role=group]');
  if (!choices || choices.querySelector('[aria-checked=true]')) return null;
  return choices.parentElement?.querySelector<HTMLElement>('textarea') ?? null;
}

export const onStrayKey = ((listener) =>
  addLayer({
    last(event) {
      const focused = document.activeElement;
      if (!(writes(event) || pastes(event)) || focused?.closest(FIELDS)) return;
      const field = fieldBeside(focused);
      if (field) field.focus();
      else listener();
    },
  })) satisfies typeof phone;
