
/**
 * Writing systems go on with a word they compose, even if its field was written anew: "１２" came out as "112" where digits
 * are tidied as they are typed. So what is written there waits for the word's end. An emptied field is empty at once.
 */
export const letWordsBeComposed = () => {
  const { prototype } = HTMLInputElement;
  const native = Object.getOwnPropertyDescriptor(prototype, 'value')!;
  let composing: EventTarget | null = null;
  let waiting = '';
  Object.defineProperty(prototype, 'value', {
    ...native,
    set(this: HTMLInputElement, text: unknown) {
      if (this === composing) waiting = String(text);
      if (this !== composing || text === '') native.set!.call(this, text);
    },
  });
  window.addEventListener('compositionstart', ({ target }) => (composing = target), true);
  // What waited belongs to the text before.
  window.addEventListener('input', () => (waiting = ''), true);
  const end = ({ target }: Event) => {
    composing = null;
    if (waiting && target instanceof HTMLInputElement) target.value = waiting;
    waiting = '';
  };
  window.addEventListener('compositionend', end, true);
};
