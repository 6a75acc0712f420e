import { useEffect, useState } from 'react';

import { begunWords, endWords, fieldOf, giveBack, handOn, useWords, wordsOf, writeWords, type Place } from '@/app-state/begun-words';
import { whileHere } from '@/foundation/forget-user';
import type { Saved } from '@/thread-data/message-edit';

const EDIT = 'edit';

export const editPlace = (messageId: string, threadId: string | null): Place => ({ at: fieldOf(EDIT, messageId), threadId });

type Messages = readonly { id: string }[];

const editsOf = (threadId: string, rows: Messages) =>
  wordsOf(EDIT, (messageId, words) => words.threadId === threadId && !rows.some(({ id }) => id === messageId));

/** What was written for a message that has been deleted elsewhere goes on in the composer. */
export function useEditsOfGone(threadId: string | null, rows: Messages | undefined): void {
  useEffect(() => {
    if (threadId === null || !rows) return;
    const moveOn = () => handOn(editsOf(threadId, rows), 'The message was deleted meanwhile');
    moveOn();
    return begunWords.subscribe(moveOn);
  }, [threadId, rows]);
}

/** The text that is being edited, or null. The card closes as soon as it is saved; words that could not be saved come back. */
export function useEditing(
  messageId: string,
  content: string,
  save: (text: string, over: string) => Promise<Saved>,
  threadId: string | null,
) {
  const place = editPlace(messageId, threadId);
  const words = useWords(place.at);
  const [resumed] = useState(words?.id);
  return {
    text: words?.text ?? null,
    /** Tells the card from the one before, which it may follow at once. */
    card: words?.id,
    /** It was begun before the thread was left. */
    isResumed: words !== undefined && words.id === resumed,
    /** To be told what stands in the card. */
    note: (text: string) => writeWords(place, { text }),
    start: () => writeWords(place, { text: content, over: content }),
    cancel: () => endWords(place.at),
    save(text: string) {
      const { over = content } = words ?? {};
      endWords(place.at);
      void whileHere(save(text, over)).then((saved) => saved === true || giveBack(place, { text, over: saved || over }));
    },
  };
}
