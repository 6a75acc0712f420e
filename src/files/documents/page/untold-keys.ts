import { Plugin } from 'prosemirror-state';

import { COMPOSED } from '@/platform/composed-keys';

const KEYS: Partial<Record<string, string>> = { deleteContentBackward: 'Backspace', deleteContentForward: 'Delete', insertParagraph: 'Enter' };

let isUntold = false;

/**
 * Keyboards on phones may tell what they are about to do, but of no key. Left to the browser, a deletion at the edge of a block
 * takes much of its neighbour along. Within words it may do it.
 */
export const untoldKeys = new Plugin({
  props: {
    handleDOMEvents: {
      keydown(_view, { keyCode }) {
        isUntold = keyCode === COMPOSED;
        return false;
      },
      /** What follows belongs to the word that was composed, which the document may not have yet. */
      compositionend() {
        isUntold = false;
        return false;
      },
      beforeinput(view, event) {
        const key = KEYS[event.inputType];
        if (!key || !isUntold || !event.cancelable || view.composing) return false;
        const { $head, empty } = view.state.selection;
        if (key !== 'Enter' && !(empty && (key === 'Delete' ? !$head.nodeAfter : $head.parentOffset === 0))) return false;
        const pressed = new KeyboardEvent('keydown', { key });
        if (!view.someProp('handleKeyDown', (handle) => handle(view, pressed))) return false;
        event.preventDefault();
        return true;
      },
    },
  },
});
