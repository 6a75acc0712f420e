import { useImperativeHandle, useLayoutEffect, useRef, type Ref, type RefObject } from 'react';
import type { TextInput } from 'react-native';

import type { Draft } from './draft';

/** What the screen around the composer does with it. */
export interface ComposerHandle {
  /** Replaces the draft, ready to be changed or sent. */
  fill(text: string): void;
  focus(): void;
  blur(): void;
}

interface Options {
  field: RefObject<TextInput | null>;
  draft: Draft;
  clearNotice: () => void;
}

export function useComposerHandle(ref: Ref<ComposerHandle> | undefined, { field, draft, clearNotice }: Options) {
  /** The field takes the focus with its new text, so that the caret stands where it belongs. */
  const wantsFocus = useRef(false);
  useLayoutEffect(() => {
    if (!wantsFocus.current) return;
    wantsFocus.current = false;
    field.current?.focus();
  });

  useImperativeHandle(
    ref,
    () => ({
      fill(text) {
        wantsFocus.current = true;
        draft.replace(text, text.length);
        clearNotice();
      },
      focus: () => field.current?.focus(),
      blur: () => field.current?.blur(),
    }),
    [field, draft, clearNotice],
  );
}
