import { useLayoutEffect, useRef } from 'react';
import type { TextInput, TextInputSelectionChangeEvent } from 'react-native';

import { caretAfterEdit } from '@/foundation/caret-after-edit';
import { placeCaret } from '@/platform/small-differences';
import { useSteadyCallback } from '@/platform/steady-callback';

/**
 * For a field whose text may change under the person who writes in it: the caret stays between the same words, where a browser
 * would put it to the end. `typed` hears the person's own changes first.
 */
export function useSteadyCaret(text: string) {
  const field = useRef<TextInput>(null);
  const caret = useRef(0);
  const known = useRef(text);
  useLayoutEffect(() => {
    const before = known.current;
    known.current = text;
    if (before !== text && field.current?.isFocused()) placeCaret(field.current, caretAfterEdit(before, text, caret.current));
  }, [text]);
  const onSelectionChange = useSteadyCallback(({ nativeEvent }: TextInputSelectionChangeEvent) => void (caret.current = nativeEvent.selection.start));
  // A field may shape what was typed before it has told of the new caret.
  const typed = useSteadyCallback((next: string) => {
    caret.current = caretAfterEdit(known.current, next, caret.current);
    known.current = next;
  });
  return { ref: field, onSelectionChange, typed };
}
