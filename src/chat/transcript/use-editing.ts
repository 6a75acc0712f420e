import { useEffect, useState } from 'react';

import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';
import { askBeforeClosing } from '@/platform/hold-page';

/** By message, the words that could not be saved. They outlive the message's row: its thread may be left meanwhile. */
const refusedEdits = createStore<ReadonlyMap<string, string>>(new Map());
forgetOnSignOut('refused edits', () => refusedEdits.set(new Map()));

/** By message, words that are being changed. People look things up in other threads meanwhile. */
const begunEdits = new Map<string, { text: string; threadId: string | null }>();
forgetOnSignOut('edits that were begun', () => begunEdits.clear());

/** By message, what is to be called when words that came back stand in its card. Until then they are kept elsewhere. */
const awaited = new Map<string, () => void>();
forgetOnSignOut('edits that have come back', () => awaited.clear());

askBeforeClosing(() => begunEdits.size > 0 || refusedEdits.get().size > awaited.size);

type Threads = readonly { id: string }[];

/** Nobody can go on with an edit in a deleted thread. To be called with the thread list before and after it has changed. */
export function forgetDeletedEdits(before: Threads | undefined, now: Threads): void {
  for (const [messageId, { threadId }] of begunEdits) {
    const isIn = (threads: Threads | undefined) => threads?.some(({ id }) => id === threadId);
    if (isIn(before) && !isIn(now)) begunEdits.delete(messageId);
  }
}

/** Gives back an edit that an earlier run of the app could not save. */
export function returnEdit(messageId: string, text: string, onTaken: () => void): void {
  awaited.set(messageId, onTaken);
  noteRefusedEdit(messageId, text);
}

function takeUp(messageId: string) {
  awaited.get(messageId)?.();
  awaited.delete(messageId);
}

function noteRefusedEdit(messageId: string, text: string | null) {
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
export function useEditing(
  messageId: string,
  content: string,
  save: (text: string) => Promise<boolean>,
  threadId: string | null = null,
) {
  const [text, setText] = useState(() => begunEdits.get(messageId)?.text ?? null);
  const [isResumed, setResumed] = useState(text !== null);
  const returned = useStore(refusedEdits).get(messageId) ?? null;

  useEffect(() => {
    if (returned !== null) takeUp(messageId);
  }, [messageId, returned]);

  const begin = (next: string | null) => {
    noteRefusedEdit(messageId, null);
    begunEdits.delete(messageId);
    setResumed(false);
    setText(next);
  };
  return {
    text: text ?? returned,
    /** It was begun before the thread was left. */
    isResumed,
    /** To be told what stands in the card. */
    note(typed: string) {
      if (typed === content) begunEdits.delete(messageId);
      else begunEdits.set(messageId, { text: typed, threadId });
    },
    start: () => begin(content),
    cancel: () => begin(null),
    save(next: string) {
      begin(null);
      void save(next).then((isSaved) => {
        if (!isSaved) noteRefusedEdit(messageId, next);
      });
    },
  };
}
