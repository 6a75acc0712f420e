import { useMemo } from 'react';

import { useQuestionRoom, useSayAskedQuestion, type AskedQuestion } from '@/composer/asked-question';
import type { ChatMessage } from '@/message/message';
import { askingIn } from '@/message/questions';

/** Hands the question that a thread asks to the composer. True while the composer has yet to make room for it. */
export function useThreadQuestion(threadId: string | null, messages: readonly ChatMessage[]): boolean {
  const asking = askingIn(messages);
  const { messageId, questions, ready } = asking ?? {};
  // The composer keeps what the person typed for as long as the question is the same.
  const question = useMemo((): AskedQuestion | null => {
    if (threadId === null || messageId === undefined || !questions || ready === undefined) return null;
    return { threadId, messageId, questions, ready };
  }, [threadId, messageId, questions, ready]);
  useSayAskedQuestion(threadId, question);
  const hasRoom = useQuestionRoom(threadId);
  return question !== null && !hasRoom;
}
