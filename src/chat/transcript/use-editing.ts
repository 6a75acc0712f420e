import { useState } from 'react';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';

/** By message, the words that could not be saved. They outlive the message's row: its thread may be left meanwhile. */
const refusedEdits = createStore<ReadonlyMap<string, string>>(new Map());
forgetOnSignOut('refused edits', () => refusedEdits.set(new Map()));

function noteRefused(messageId: string, text: string | null) {
  if (text === null && !refusedEdits.get().has(messageId)) return;
  const next = new Map(refusedEdits.get());
  if (text === null) next.delete(messageId);
  else next.set(messageId, text);
  refusedEdits.set(next);
}

/**
 * The text that is being edited, or null. The card closes as soon as it is saved; words that could not be saved come
 * back.
 */
export function useEditing(messageId: string, content: string, save: (text: string) => Promise<boolean>) {
  const [text, setText] = useState<string | null>(null);
  const refused = useStore(refusedEdits).get(messageId) ?? null;
  // The words may have been saved all the same, and only the new reply not been begun.
  const returned = refused === content ? null : refused;

  const begin = (next: string | null) => {
    noteRefused(messageId, null);
    setText(next);
  };
  return {
    text: text ?? returned,
    start: () => begin(content),
    cancel: () => begin(null),
    save(next: string) {
      begin(null);
      void save(next).then((isSaved) => {
        if (!isSaved) noteRefused(messageId, next);
      });
    },
  };
}
