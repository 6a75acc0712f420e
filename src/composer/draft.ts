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
export interface Draft {
  get(): DraftView;
  caret: Pick<Store<number | null>, 'get' | 'subscribe'>;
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
  /** Where the field's own caret has yet to be put, told once. After a text that came from elsewhere it is the end. */
  takePlacing(): number | null;
}

/** `words` holds the text itself, which outlives the field. */
export function createDraft(words: { get(): string; set(text: string): void }): Draft {
  const caret = createStore<number | null>(0);
  let placing: number | null = null;
  /** As it was typed or replaced here. */
  let known = words.get();
  const set = (text: string) => {
    known = text;
    words.set(text);
  };

  const stand = (place: number) => {
    draft.selection = { start: place, end: place };
    placing = place;
    caret.set(place);
  };

  const draft: Draft = {
    get: () => ({ text: words.get(), caret: caret.get() }),
    caret,
    selection: null,
    change(text) {
      noteMove();
      const before = words.get();
      caret.set((place) => (place === null ? null : caretAfterEdit(before, text, place)));
      set(text);
    },
    select({ start, end }) {
      draft.selection = { start, end };
      caret.set(start === end ? start : null);
    },
    replace(text, place) {
      stand(place);
      set(text);
    },
    edit(edit) {
      const text = words.get();
      const next = edit(text);
      if (next !== text) draft.replace(next, Math.min(draft.selection?.start ?? next.length, next.length));
    },
    takePlacing() {
      const text = words.get();
      if (text !== known) {
        known = text;
        stand(text.length);
      }
      const place = placing;
      placing = null;
      return place;
    },
  };
  return draft;
}
