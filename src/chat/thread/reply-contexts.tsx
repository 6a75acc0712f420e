import { useMemo, type ReactNode } from 'react';

import { ComputerRequestsContext } from '@/code/computer-request/requests-context';
import { openRequestIn } from '@/code/step-words/open-request';
import { useThreadComputer } from '@/code/computers/thread-computer';
import { ArtifactHost } from '@/files/artifact-host';
import { SecureFieldsProvider } from '@/secure/fields-provider';
import type { ChatMessage } from '@/message/message';
import { openQuestionIn } from '@/message/questions';
import { QuestionsContext } from '@/reply/questions-context';
import { StatsTermsContext, useStatsTerms } from '@/reply/stats/stats-terms';

interface Props {
  chatKey: string;
  /** Null in a new chat. */
  threadId: string | null;
  messages: readonly ChatMessage[];
  children: ReactNode;
}

/**
 * Tells the replies of a chat what they can't see themselves: which one waits for an answer, and what usage counts. Shows
 * what they open.
 */
export function ReplyContexts({ chatKey, threadId, messages, children }: Props) {
  const questionIn = openQuestionIn(messages);
  const requestIn = openRequestIn(messages);
  const questions = useMemo(
    () => (threadId === null ? null : { threadId, openIn: questionIn }),
    [threadId, questionIn],
  );
  const requests = useMemo(
    () => (threadId === null ? null : { chatKey, threadId, openIn: requestIn }),
    [chatKey, threadId, requestIn],
  );
  const hasComputer = useThreadComputer(threadId) !== null;
  return (
    <QuestionsContext value={questions}>
      <ComputerRequestsContext value={requests}>
        <SecureFieldsProvider threadId={threadId} messages={messages} hasComputer={hasComputer}>
          <StatsTermsContext value={useStatsTerms()}>
            <ArtifactHost threadId={threadId}>{children}</ArtifactHost>
          </StatsTermsContext>
        </SecureFieldsProvider>
      </ComputerRequestsContext>
    </QuestionsContext>
  );
}
