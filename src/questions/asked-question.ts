import { useEffect } from 'react';

import type { SentAttachment } from '@/foundation/backend/message-parts';
import { forgetOnSignOut } from '@/foundation/forget-user';
import { createStore, useStore, useStorePart } from '@/foundation/store';
import type { Answer, Question } from '@/message/questions';

/** A question that a thread asks, for the composer to show. */
export interface AskedQuestion {
  threadId: string;
  /** What was begun of an answer belongs to this question alone. */
  id: string;
  questions: readonly Question[];
  /** Answers may be sent. */
  ready: boolean;
  /** Why no files can go with the answers. */
  noFiles?: string;
  /** Who asks, if not the chat itself. */
  asker?: string;
  /** Why the last answer failed. */
  problem?: string;
  /** Sends the answers. It comes true when they went out. */
  answer: (answers: Answer[], attachments: readonly SentAttachment[]) => Promise<boolean>;
}

const asked = createStore<ReadonlyMap<string, AskedQuestion>>(new Map());
forgetOnSignOut('the questions that are asked', () => asked.set(new Map()));

function say(threadId: string, question: AskedQuestion | null) {
  asked.set((current) => {
    if ((current.get(threadId) ?? null) === question) return current;
    const next = new Map(current);
    if (question) next.set(threadId, question);
    else next.delete(threadId);
    return next;
  });
}

/** Tells the composer what the shown thread asks, for as long as it is shown. */
export function useSayAskedQuestion(threadId: string | null, question: AskedQuestion | null): void {
  useEffect(() => {
    if (threadId !== null) say(threadId, question);
  }, [threadId, question]);
  useEffect(() => (threadId === null ? undefined : () => say(threadId, null)), [threadId]);
}

export const useAskedQuestion = (threadId: string | null): AskedQuestion | null =>
  useStorePart(asked, (questions) => (threadId === null ? null : (questions.get(threadId) ?? null)));

/** The room that the composer has made for a question. */
const room = createStore<{ threadId: string; height: number } | null>(null);
forgetOnSignOut('the room for a question', () => room.set(null));

export const noteQuestionRoom = (threadId: string | null, height: number) =>
  room.set(threadId !== null && height > 0 ? { threadId, height } : null);

/** Whether the composer has made room for the question of this thread. */
export function useQuestionRoom(threadId: string | null): boolean {
  const made = useStore(room);
  return made !== null && made.threadId === threadId;
}
