import { useConvex } from 'convex/react';
import { useState } from 'react';

import type { Outcome } from '@/foundation/backend/outcome';

import { answerCodeAsk, type CodeAnswer } from './answer-code-ask';
import { afterSending, AT_REST, inViewOf } from './ask-flight';
import type { CodeAsk } from './code-ask';

/** Follows an answer from the press of a button until the session's computer has taken it. */
export function useAskFlight(ask: CodeAsk, threadId: string | null) {
  const client = useConvex();
  const [flight, setFlight] = useState(AT_REST);
  const [refusal, setRefusal] = useState<string>();
  const now = inViewOf(flight, ask);
  if (now !== flight) setFlight(now);

  const send = async (answer: CodeAnswer): Promise<Outcome> => {
    setFlight((current) => ({ ...current, stage: 'pressed' }));
    setRefusal(undefined);
    const outcome = await answerCodeAsk(client, threadId, ask, answer);
    setFlight((current) => afterSending(current, outcome.ok));
    if (!outcome.ok) setRefusal(outcome.message);
    return outcome;
  };
  const flying = now.stage !== 'idle';
  /** `away`: the backend has the answer. `refusal`: why it hasn't got the last one. */
  return { send, flying, away: flying && now.stage !== 'pressed', failures: now.failures, refusal };
}
