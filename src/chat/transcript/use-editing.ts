import { useState } from 'react';

/**
 * The text that is being edited, or null. The card closes as soon as it is saved; words that could not be saved come
 * back.
 */
export function useEditing(content: string, save: (text: string) => Promise<boolean>) {
  const [text, setText] = useState<string | null>(null);
  const [refused, setRefused] = useState<string | null>(null);
  if (refused !== null) {
    setRefused(null);
    // The words may have been saved all the same, and only the new reply not been begun.
    if (refused !== content && text === null) setText(refused);
  }
  return {
    text,
    start: () => setText(content),
    cancel: () => setText(null),
    save(next: string) {
      setText(null);
      void save(next).then((isSaved) => {
        if (!isSaved) setRefused(next);
      });
    },
  };
}
