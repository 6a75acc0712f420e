import { useEffect, useMemo, useState } from 'react';

import { begunWords } from '@/app-state/begun-words';
import { codeAskedAs, isOfSession, useCodeAskQuestion } from '@/code/asks/use-code-ask-question';
import { NOT_KNOWN, useCodeAsks } from '@/code/asks/use-code-asks';
import { useReplyActions } from '@/thread-data/use-reply-actions';
import { useQuestionRoom, useSayAskedQuestion, type AskedQuestion } from '@/questions/asked-question';
import { handOnAnswers, isBeingAnswered } from '@/questions/given-answers';
import { NO_LOCKED_FILES } from '@/thread-data/locked-replies';
import type { ChatMessage } from '@/message/message';
import { askingIn } from '@/message/questions';

/** A code session's question waits until the chat itself has none. The one that is being answered stays under the hands. */
export function questionToShow(own: AskedQuestion | null, ofSession: AskedQuestion | null, shown?: string): AskedQuestion | null {
  const isHeld = ofSession !== null && ofSession.id === shown && isBeingAnswered(shown);
  return isHeld ? ofSession : (own ?? ofSession);
}

/**
 * Hands the question that a thread asks to the composer. True while the composer has yet to make room for it. Messages are
 * `settled` when they are the backend's, and none is on its way.
 */
export function useThreadQuestion(
  threadId: string | null,
  messages: readonly ChatMessage[],
  isLocked: boolean,
  isSettled: boolean,
): boolean {
  const asking = askingIn(messages);
  const { messageId, edition, questions, ready } = asking ?? {};
  const { answerQuestion } = useReplyActions(threadId);
  // The composer keeps what the person typed for as long as the question is the same.
  const own = useMemo((): AskedQuestion | null => {
    if (threadId === null || messageId === undefined || edition === undefined || !questions || ready === undefined) return null;
    const answer: AskedQuestion['answer'] = (answers, attachments) =>
      answerQuestion(messageId, questions, answers, attachments);
    return { threadId, id: edition, questions, ready, answer, ...(isLocked && { noFiles: NO_LOCKED_FILES }) };
  }, [threadId, messageId, edition, questions, ready, answerQuestion, isLocked]);
  const asks = useCodeAsks(threadId);
  const ofSession = useCodeAskQuestion(threadId, asks);
  useEffect(() => {
    if (threadId === null || !isSettled) return;
    const isGone = (askedAs: string) =>
      isOfSession(askedAs) ? asks !== NOT_KNOWN && !asks.some((ask) => codeAskedAs(ask) === askedAs) : askedAs !== edition;
    const moveOn = () => handOnAnswers(threadId, isGone);
    moveOn();
    // Answers that were sent may come back when the next question is asked already.
    return begunWords.subscribe(moveOn);
  }, [threadId, isSettled, edition, asks]);
  const [shown, setShown] = useState<string>();
  const question = questionToShow(own, ofSession, shown);
  if (question?.id !== shown) setShown(question?.id);
  useSayAskedQuestion(threadId, question);
  const hasRoom = useQuestionRoom(threadId);
  return question !== null && !hasRoom;
}
