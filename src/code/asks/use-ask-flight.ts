import { useConvex } from 'convex/react';
import { useState } from 'react';

import type { Outcome } from '@/foundation/backend/outcome';

import { answerCodeAsk, type CodeAnswer } from './answer-code-ask';
import { afterSending, AT_REST, inViewOf } from './ask-flight';
import type { CodeAsk } from './code-ask';

/** Follows an answer from the press of a button until the session's computer has taken it. */
export function useAskFlight(ask: CodeAsk) {
  const client = useConvex();
  const [flight, setFlight] = useState(AT_REST);
  const now = inViewOf(flight, ask);
  if (now !== flight) setFlight(now);

  const send = async (answer: CodeAnswer): Promise<Outcome> => {
    setFlight((current) => ({ ...current, stage: 'pressed' }));
    const outcome = await answerCodeAsk(client, ask, answer);
    setFlight((current) => afterSending(current, outcome.ok));
    return outcome;
  };
  return { send, flying: now.stage !== 'idle', failures: now.failures };
}
