import { useEffect, useState } from 'react';

import { begunWords, endWords, giveBack, handOn, useWords, writeWords, type Place } from '@/app-state/begun-words';
import { placeOf } from '@/composer/chat-words';
import { forgetOnSignOut, whileHere } from '@/foundation/forget-user';
import type { Saved } from '@/thread-data/message-edit';

const EDIT = 'edit ';
const GONE = 'The message was deleted meanwhile. This is what you were changing it to.';

export const editPlace = (messageId: string, threadId: string | null): Place => ({ at: EDIT + messageId, threadId });

type Messages = readonly { id: string }[];

/** Threads that are being rolled back here. Messages that are hidden by it may come back. */
const rollingBack = new Set<string>();
forgetOnSignOut('threads that are rolled back', () => rollingBack.clear());

const editsOf = (threadId: string, rows: Messages) =>
  [...begunWords.get().values()].filter(
    (words) => words.threadId === threadId && words.at.startsWith(EDIT) && !rows.some(({ id }) => EDIT + id === words.at),
  );

/** Rolls a thread back for its person, who has agreed that what follows goes: edits go with their message. */
export async function rollBackWithEdits(threadId: string, rollBack: () => Promise<boolean>, rowsNow: () => Messages | undefined) {
  rollingBack.add(threadId);
  const isDone = await rollBack();
  rollingBack.delete(threadId);
  const rows = rowsNow();
  if (isDone && rows) for (const { at } of editsOf(threadId, rows)) endWords(at);
}

/** What was written for a message that has been deleted elsewhere goes on in the composer. */
export function useEditsOfGone(threadId: string | null, rows: Messages | undefined): void {
  useEffect(() => {
    if (threadId === null || !rows) return;
    const moveOn = () => {
      if (rollingBack.has(threadId)) return;
      for (const words of editsOf(threadId, rows)) handOn(words, placeOf({ threadId }), GONE);
    };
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
