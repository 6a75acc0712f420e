import { useEffect, useRef } from 'react';

import { useSteadyCallback } from '@/platform/steady-callback';
import { useNativeText, type TextHolder } from '@/kit/rows/native-text';

export interface StoredText extends TextHolder {
  /** What the person has typed since it was last filled or saved; undefined when the field stands for what is stored. */
  edit: () => string | undefined;
  /** This text is saved. What was typed meanwhile is not. */
  saved: (text: string) => void;
  /** Shows what is stored again, unless something else was typed meanwhile than this text. */
  revert: (text: string) => void;
}

/**
 * The text of a field that is stored elsewhere, and may change there. The field follows it until the person types, and
 * again once that is saved: an older text must not come back over a newer one.
 */
export function useStoredText(stored: string | undefined): StoredText {
  const text = useNativeText(stored);
  const isEdited = useRef(false);
  const { set } = text;
  useEffect(() => {
    if (stored !== undefined && !isEdited.current) set(stored);
  }, [stored, set]);

  const typed = useSteadyCallback((next: string) => {
    isEdited.current = true;
    text.typed(next);
  });
  // The field's own state knows what was typed since the last drawing.
  const edit = useSteadyCallback(() => (isEdited.current ? text.state.get() : undefined));
  const saved = useSteadyCallback((sent: string) => {
    if (text.state.get() === sent) isEdited.current = false;
  });
  const revert = useSteadyCallback((sent: string) => {
    if (text.state.get() !== sent) return;
    isEdited.current = false;
    set(stored ?? '');
  });
  return { ...text, typed, edit, saved, revert };
}
