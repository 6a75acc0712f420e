
/**
 * Browsers have come to tell the field itself that its caret has moved, where React doesn't listen. It missed what no key
 * and no mouse had done: a caret pulled by its handle, dictation, a panel of emoji.
 */
export const hearCarets = () => {
  document.addEventListener('selectionchange', ({ target }) => {
    if (target !== document) document.dispatchEvent(new Event('selectionchange'));
  });
};
