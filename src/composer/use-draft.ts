import { useLayoutEffect, useState, type RefObject } from 'react';
import type { TextInput } from 'react-native';

import { useStore } from '@/foundation/store';
import { placeCaret } from '@/platform/place-caret';

import { createDraft } from './draft';

/** The draft of a text field, which lives as long as the field. A replaced text also moves the field's caret. */
export function useDraft(field: RefObject<TextInput | null>) {
  const [draft] = useState(createDraft);
  const { text, caret } = useStore(draft);
  useLayoutEffect(() => {
    const placing = draft.takePlacing();
    if (placing !== null && field.current) placeCaret(field.current, placing);
  });
  return { draft, text, caret };
}
