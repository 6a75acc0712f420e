import type { Node, Slice } from 'prosemirror-model';
import { Plugin, PluginKey, TextSelection, type EditorState, type Selection, type Transaction } from 'prosemirror-state';
import type { Step } from 'prosemirror-transform';

interface Cut {
  taken: Slice;
  /** Where that ended. */
  end: number;
  /** What that left behind. */
  left: Selection;
  steps: { step: Step; before: Node }[];
}

const key = new PluginKey<Cut | null>('cut');

const stepsOf = ({ steps, docs }: Transaction) => steps.map((step, index) => ({ step, before: docs[index]! }));

/** Remembers the last cut until the document changes again. */
export const cutPlace = new Plugin<Cut | null>({
  key,
  state: {
    init: () => null,
    apply(tr, cut, before, { selection: left }) {
      const taken = tr.getMeta(key) as Slice | undefined;
      if (taken) return { taken, left, end: before.selection.to, steps: stepsOf(tr) };
      if (!tr.docChanged) return cut;
      // Tables are put right after each change.
      return cut && tr.getMeta('appendedTransaction') ? { ...cut, left, steps: [...cut.steps, ...stepsOf(tr)] } : null;
    },
  },
});

export const cutOut = ({ tr }: EditorState, taken: Slice): Transaction => tr.deleteSelection().setMeta(key, taken);

/** Gives back to the letter what was cut in this very place, which may have lain across blocks that have become one. */
export function putBack(state: EditorState, slice: Slice): Transaction | null {
  const cut = key.getState(state);
  if (!cut || !state.selection.eq(cut.left) || !cut.taken.eq(slice)) return null;
  const { tr } = state;
  for (const { step, before } of [...cut.steps].reverse()) tr.step(step.invert(before));
  return tr.setSelection(TextSelection.near(tr.doc.resolve(cut.end), -1));
}
