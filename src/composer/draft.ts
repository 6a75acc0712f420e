import { noteMove } from '@/app-state/place';
import { caretAfterEdit } from '@/foundation/caret-after-edit';
import { createStore, type Store } from '@/foundation/store';

export interface Selection {
  start: number;
  end: number;
}

export interface DraftView {
  text: string;
  /** Null while a range is selected. */
  caret: number | null;
}

/** The message being written. Positions count 16-bit units. */
export interface Draft extends Pick<Store<DraftView>, 'get' | 'subscribe'> {
  /** What the field last said it was, or a replacement made it. */
  selection: Selection | null;
  /** The field's text became this by typing. */
  change(text: string): void;
  /** The field reports a selection. */
  select(selection: Selection): void;
  /** Other hands than the person's put this text into the field. */
  replace(text: string, caret: number): void;
  /** Replaces the text by what `edit` makes of it. The caret goes to the selection's start, which `edit` may have moved. */
  edit(edit: (text: string) => string): void;
  /** Where the field's own caret has yet to be put, told once. */
  takePlacing(): number | null;
}

export function createDraft(): Draft {
  const view = createStore<DraftView>({ text: '', caret: 0 });
  let placing: number | null = null;

  const draft: Draft = {
    get: view.get,
    subscribe: view.subscribe,
    selection: null,
    change(text) {
      noteMove();
      view.set((before) => ({ text, caret: before.caret === null ? null : caretAfterEdit(before.text, text, before.caret) }));
    },
    select({ start, end }) {
      draft.selection = { start, end };
      const caret = start === end ? start : null;
      view.set((before) => (before.caret === caret ? before : { ...before, caret }));
    },
    replace(text, caret) {
      draft.selection = { start: caret, end: caret };
      placing = caret;
      view.set({ text, caret });
    },
    edit(edit) {
      const { text } = view.get();
      const next = edit(text);
      if (next !== text) draft.replace(next, Math.min(draft.selection?.start ?? next.length, next.length));
    },
    takePlacing() {
      const caret = placing;
      placing = null;
      return caret;
    },
  };
  return draft;
}
