import { Plugin } from 'prosemirror-state';

/** The item whose box was pressed. The box hangs beside it, on the side where the words begin. */
function taskAt({ target, offsetX }: MouseEvent): HTMLElement | null {
  if (!(target instanceof HTMLElement) || !target.matches('li[data-checked]')) return null;
  return offsetX < 0 || offsetX > target.offsetWidth ? target : null;
}

export const taskBoxes = new Plugin({
  props: {
    handleDOMEvents: {
      /** The cursor stays where it is, and the keyboard closed. */
      mousedown(_view, event) {
        if (!taskAt(event)) return false;
        event.preventDefault();
        return true;
      },
      click(view, event) {
        const task = taskAt(event);
        if (!task) return false;
        const at = view.state.doc.resolve(view.posAtDOM(task, 0));
        const node = at.node();
        view.dispatch(view.state.tr.setNodeMarkup(at.before(), null, { ...node.attrs, checked: !node.attrs.checked }));
        return true;
      },
    },
  },
});
