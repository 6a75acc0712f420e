import type { ConvexReactClient } from 'convex/react';

import { heldAnswer } from '@/foundation/backend/held-answer';
import { outcomeOf, type Outcome } from '@/foundation/backend/outcome';
import { sealFor } from '@/secure/use-secure-answers';
import { plainMutation } from '@/thread-data/plain-calls';

import { codeTasksApi, type SentAnswer } from '../sessions/code-tasks-api';
import { readAsks, wordsOf, type CodeAsk } from './code-ask';

/** Something private is given as typed, and leaves the phone in sealed form only. */
export type CodeAnswer = Exclude<SentAnswer, { kind: 'secret' }> | { kind: 'secret'; text: string };

const NOT_SEALED = "That couldn't be sent. Try again.";

export async function answerCodeAsk(
  client: ConvexReactClient,
  threadId: string | null,
  ask: CodeAsk,
  answer: CodeAnswer,
): Promise<Outcome> {
  const sent = answer.kind === 'secret' ? await sealedAnswer(ask, answer.text) : inItsWords(ask, answer);
  if (!sent) return { ok: false, message: NOT_SEALED };
  const wordsNow = () => {
    const asks = readAsks(threadId && heldAnswer(client, codeTasksApi.asks, { threadId }));
    return asks.filter(({ id }) => id === ask.id).map(wordsOf)[0];
  };
  const read = { was: wordsOf(ask), now: wordsNow };
  return outcomeOf(
    plainMutation(client, threadId, codeTasksApi.sendToCodeSession, { askId: ask.id, answer: sent, read }, { atOnce: true }),
  );
}

async function sealedAnswer(ask: CodeAsk, text: string): Promise<SentAnswer | null> {
  const sealed = ask.kind === 'secret' ? await sealFor(ask.key, ask.ask, text) : null;
  return sealed && { kind: 'secret', sealed };
}

/** A session knows its choices by what it called them. */
function inItsWords(ask: CodeAsk, answer: SentAnswer): SentAnswer {
  if (ask.kind !== 'question' || answer.kind !== 'question') return answer;
  const options = ask.questions.flatMap((question) => question.options);
  const written = new Map(options.map(({ label, written = label }) => [label, written]));
  const answers = answer.answers.map((given) =>
    'selected' in given && given.selected
      ? { ...given, selected: given.selected.map((choice) => written.get(choice) ?? choice) }
      : given,
  );
  return { ...answer, answers };
}
