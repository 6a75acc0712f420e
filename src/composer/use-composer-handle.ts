import { useCallback, useImperativeHandle, useLayoutEffect, useRef, type Ref, type RefObject } from 'react';
import type { TextInput } from 'react-native';

import type { Rejection } from '@/attachments/draft-attachment';
import type { LibraryPick } from '@/foundation/backend/library-pick';

import type { Draft } from './draft';

/** What the screen around the composer does with it. */
export interface ComposerHandle {
  /** Replaces the draft, ready to be changed or sent. What the person is saying comes after it. */
  fill(text: string): void;
  focus(): void;
  blur(): void;
  /** Adds pieces of the library to the message. Gives those that were not taken, of which the caller tells. */
  attach(picks: readonly LibraryPick[]): Rejection[];
  /** The same for one, told above the field. */
  askAbout(pick: LibraryPick): void;
}

interface Options {
  field: RefObject<TextInput | null>;
  draft: Draft;
  /** The person speaks, and the field is hidden. */
  dictating: boolean;
  endDictation: () => void;
  clearNotice: () => void;
  attach: (picks: readonly LibraryPick[]) => Rejection[];
  askAbout: (pick: LibraryPick) => void;
}

/** Gives what focuses the field once it has its new text, so that the caret stands where it belongs. */
export function useComposerHandle(
  ref: Ref<ComposerHandle> | undefined,
  { field, draft, dictating, endDictation, clearNotice, attach, askAbout }: Options,
) {
  const wantsFocus = useRef(false);
  useLayoutEffect(() => {
    if (!wantsFocus.current || dictating || !field.current) return;
    wantsFocus.current = false;
    field.current.focus();
  });
  const focusSoon = useCallback(() => void (wantsFocus.current = true), []);

  useImperativeHandle(
    ref,
    () => ({
      fill(text) {
        endDictation();
        focusSoon();
        draft.replace(text, text.length);
        clearNotice();
      },
      focus() {
        if (!dictating) field.current?.focus();
      },
      blur: () => field.current?.blur(),
      attach,
      askAbout,
    }),
    [field, draft, dictating, endDictation, clearNotice, attach, askAbout, focusSoon],
  );
  return focusSoon;
}
