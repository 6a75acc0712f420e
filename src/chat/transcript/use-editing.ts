import { useEffect, useState } from 'react';

import { forgetsWithLock } from '@/app-state/closing-with-lock';
import { draftPlace, giveBack } from '@/composer/returned-drafts';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore } from '@/foundation/store';
import { askBeforeClosing } from '@/platform/hold-page';

interface Edit {
  text: string;
  threadId: string | null;
  /** They are kept elsewhere until this is called, once they stand in their card or nobody can go on with them. */
  onTaken?: () => void;
}

/** By message, the words that could not be saved, until its card is free for them. Its thread may be left meanwhile. */
const refusedEdits = createStore<ReadonlyMap<string, Edit>>(new Map());
/** By message, words that are being changed. People look things up in other threads meanwhile. */
const begunEdits = new Map<string, Edit>();
/** Those that are being saved. They may still come back. */
const sentEdits = new Set<Edit>();
/** Threads that are being rolled back here. Messages that are hidden by it may come back. */
const rollingBack = new Set<string>();

forgetOnSignOut('edits', () => {
  refusedEdits.set(new Map());
  begunEdits.clear();
  sentEdits.clear();
  rollingBack.clear();
});

askBeforeClosing(() => begunEdits.size > 0 || [...refusedEdits.get().values()].some(({ onTaken }) => !onTaken));

/** Nobody can go on with what was written in this thread. */
function forgetEdits(threadId: string) {
  forgetCards(threadId, () => true);
  for (const edit of sentEdits) if (edit.threadId === threadId) sentEdits.delete(edit);
}
forgetsWithLock(forgetEdits);

const forgetCards = (threadId: string, isGone: (messageId: string) => boolean) =>
  takeCards(threadId, isGone).forEach(({ onTaken }) => onTaken?.());

function takeCards(threadId: string, isGone: (messageId: string) => boolean): Edit[] {
  const isOver = ([messageId, edit]: [string, Edit]) => edit.threadId === threadId && isGone(messageId);
  const begun = [...begunEdits].filter(isOver);
  const refused = [...refusedEdits.get()].filter(isOver);
  for (const [messageId] of begun) begunEdits.delete(messageId);
  if (refused.length > 0) refusedEdits.set((all) => new Map([...all].filter((each) => !isOver(each))));
  return [...refused, ...begun].map(([, edit]) => edit);
}

type Messages = readonly { id: string }[];

const notAmong = (rows: Messages) => (messageId: string) => !rows.some(({ id }) => id === messageId);

/** Rolls a thread back for its person, who has agreed that what follows goes: edits go with their message. */
export async function rollBackWithEdits(threadId: string, rollBack: () => Promise<boolean>, rowsNow: () => Messages | undefined) {
  rollingBack.add(threadId);
  const isDone = await rollBack();
  rollingBack.delete(threadId);
  const rows = rowsNow();
  if (isDone && rows) forgetCards(threadId, notAmong(rows));
}

/** What was written for a message that has been deleted elsewhere goes on in the composer. */
export function useEditsOfGone(threadId: string | null, rows: Messages | undefined): void {
  const refused = useStore(refusedEdits);
  useEffect(() => {
    if (threadId === null || !rows || rollingBack.has(threadId) || begunEdits.size + refused.size === 0) return;
    for (const { text, onTaken } of takeCards(threadId, notAmong(rows))) {
      giveBack(draftPlace({ threadId }), { text, files: [], onTaken });
    }
  }, [threadId, rows, refused]);
}

/** To be called with the thread list before and after it has changed: edits go with their thread. */
export function forgetDeletedEdits(before: readonly { id: string }[] | undefined, now: readonly { id: string }[]): void {
  const listed = new Set(now.map(({ id }) => id));
  for (const { id } of before ?? []) if (!listed.has(id)) forgetEdits(id);
}

/** Gives back an edit that could not be saved. */
export const returnEdit = (messageId: string, edit: Edit) =>
  refusedEdits.set((all) => new Map(all).set(messageId, edit));

function takeRefused(messageId: string) {
  const edit = refusedEdits.get().get(messageId);
  if (!edit) return;
  refusedEdits.set((all) => new Map([...all].filter(([id]) => id !== messageId)));
  edit.onTaken?.();
}

/**
 * The text that is being edited, or null. The card closes as soon as it is saved; words that could not be saved come
 * back, once no others stand in it.
 */
export function useEditing(
  messageId: string,
  content: string,
  save: (text: string) => Promise<boolean>,
  threadId: string | null = null,
) {
  const [edit, setEdit] = useState(() => begunEdits.get(messageId) ?? null);
  const [wasBegun] = useState(edit !== null);
  const [card, setCard] = useState(0);
  const returned = useStore(refusedEdits).get(messageId);
  if (!edit && returned) setEdit(returned);

  useEffect(() => {
    if (!returned || edit !== returned) return;
    begunEdits.set(messageId, { text: returned.text, threadId });
    takeRefused(messageId);
  }, [messageId, threadId, edit, returned]);

  const begin = (next: Edit | null) => {
    begunEdits.delete(messageId);
    setCard(card + 1);
    setEdit(next);
  };
  return {
    text: edit?.text ?? null,
    /** Tells the card from the one before, which it may follow at once. */
    card,
    /** It was begun before the thread was left. */
    isResumed: wasBegun && card === 0,
    /** To be told what stands in the card. */
    note(typed: string) {
      if (typed === content) begunEdits.delete(messageId);
      else begunEdits.set(messageId, { text: typed, threadId });
    },
    start: () => begin({ text: content, threadId }),
    cancel: () => begin(null),
    save(next: string) {
      // Newer words take the place of those that have come back meanwhile.
      takeRefused(messageId);
      begin(null);
      const sent = { text: next, threadId };
      sentEdits.add(sent);
      void save(next).then((isSaved) => {
        if (sentEdits.delete(sent) && !isSaved) returnEdit(messageId, sent);
      });
    },
  };
}
