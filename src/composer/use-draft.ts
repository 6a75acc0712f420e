import { useLayoutEffect, useState, type RefObject } from 'react';
import type { TextInput } from 'react-native';

import { begunWords } from '@/app-state/begun-words';
import { useStore, useStorePart } from '@/foundation/store';
import { placeCaret } from '@/platform/small-differences';
import { useSteadyCallback } from '@/platform/steady-callback';

import { textOf, writeIn, type WrittenFor } from './chat-words';
import { createDraft } from './draft';

/** The draft of a chat's field. A text that other hands have put there also moves the field's caret. */
export function useDraft(field: RefObject<TextInput | null>, chat: WrittenFor) {
  const get = useSteadyCallback(() => textOf(chat));
  const set = useSteadyCallback((text: string) => writeIn(chat, { text }));
  const [draft] = useState(() => createDraft({ get, set }));
  const text = useStorePart(begunWords, () => textOf(chat));
  const caret = useStore(draft.caret);
  useLayoutEffect(() => {
    const placing = draft.takePlacing();
    if (placing !== null && field.current) placeCaret(field.current, placing);
  });
  return { draft, text, caret };
}
