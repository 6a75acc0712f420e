import type * as phone from './keep-undo';
import { realKeyboard } from './real-keyboard.web';

const ended = new WeakSet<object>();

export const endUndo = ((field) => {
  if (field instanceof HTMLTextAreaElement) ended.add(field);
}) satisfies typeof phone.endUndo;

/**
 * React notes each value as the default one as well, at which the browser begins another step to undo. And each value that
 * a script sets tears the steps before it apart.
 */
export const keepUndo = ((field) => {
  if (!(field instanceof HTMLTextAreaElement) || Object.hasOwn(field, 'defaultValue')) return;
  Object.defineProperty(field, 'defaultValue', { get: () => field.value, set() {} });
  // React's own one, which has to hear of each value.
  const value = Object.getOwnPropertyDescriptor(field, 'value') ?? Object.getOwnPropertyDescriptor(HTMLTextAreaElement.prototype, 'value')!;
  const spare = document.createElement('textarea');
  Object.defineProperty(field, 'value', {
    ...value,
    set(next: string) {
      // A phone would put its keyboard away and bring it back.
      const isEnd = ended.delete(field) && realKeyboard.isUsed();
      if (field.value !== next && !isEnd && document.activeElement === field) editTo(field, next);
      const isThere = field.value === next;
      value.set!.call(isThere ? spare : field, next);
      if (!isThere) putInAnew(field);
    },
  });
}) satisfies typeof phone.keepUndo;

/** Changes the text as the person's keys would, so that the browser can undo it. */
function editTo(field: HTMLTextAreaElement, next: string) {
  const { value } = field;
  const least = Math.min(value.length, next.length);
  let start = 0;
  while (start < least && value[start] === next[start]) start += 1;
  let end = 0;
  while (end < least - start && value.at(-1 - end) === next.at(-1 - end)) end += 1;
  const put = next.slice(start, next.length - end);
  unheard(['beforeinput', 'input'], () => {
    field.setSelectionRange(start, value.length - end);
    // Where there is no such thing, the value is set as ever.
    document.execCommand?.(put ? 'insertText' : 'delete', false, put);
  });
}

/** With that the browser forgets its steps. */
function putInAnew(field: HTMLTextAreaElement) {
  const hasFocus = document.activeElement === field;
  unheard(['blur', 'focusout', 'focus', 'focusin'], () => {
    field.parentNode?.insertBefore(field, field.nextSibling);
    if (hasFocus) field.focus({ preventScroll: true });
  });
}

function unheard(types: readonly string[], act: () => void) {
  const hush = (event: Event) => event.stopImmediatePropagation();
  for (const type of types) window.addEventListener(type, hush, true);
  act();
  for (const type of types) window.removeEventListener(type, hush, true);
}
