import { useConvex } from 'convex/react';
import { useMemo, useState } from 'react';

import type { Question } from '@/message/questions';
import type { AskedQuestion } from '@/questions/asked-question';

import type { QuestionAnswer } from '../sessions/code-tasks-api';
import { answerCodeAsk } from './answer-code-ask';
import type { CodeAsk, CodeQuestion, QuestionAsk } from './code-ask';

/** A question of a session as the app's forms take it. */
export function toFormQuestion({ id, question, header, options, multiSelect }: CodeQuestion): Question {
  const type = options.length === 0 ? 'text' : multiSelect ? 'multi' : 'single';
  return { id, prompt: question, type, ...(header && { header }), ...(options.length > 0 && { options: [...options] }) };
}

const ASKED_AS = 'code-ask:';

export const codeAskedAs = ({ id }: Pick<CodeAsk, 'id'>) => ASKED_AS + id;

export const isOfSession = (askedAs: string) => askedAs.startsWith(ASKED_AS);

/** The question that is shown stays, also when an earlier one comes back because its answer wasn't taken. */
export function questionToShow(asks: readonly CodeAsk[], shown: string | undefined): QuestionAsk | undefined {
  const open = asks.filter((ask) => ask.kind === 'question' && !ask.sending) as QuestionAsk[];
  return open.find(({ id }) => id === shown) ?? open[0];
}

/** What the code sessions of a thread ask, one question at a time, for the composer to show. */
export function useCodeAskQuestion(threadId: string | null, asks: readonly CodeAsk[]): AskedQuestion | null {
  const client = useConvex();
  const [refusal, setRefusal] = useState<{ ask: string; message: string } | null>(null);
  const [shown, setShown] = useState<string>();
  const ask = questionToShow(asks, shown);
  if (ask?.id !== shown) setShown(ask?.id);
  const refused = refusal !== null && refusal.ask === ask?.id ? refusal.message : '';
  const problem = refused || ask?.error;

  return useMemo(() => {
    if (threadId === null || !ask) return null;
    const answer: AskedQuestion['answer'] = async (given) => {
      const answers = given.flatMap(({ id, skipped, selected, text }): QuestionAnswer[] =>
        skipped ? [] : [{ id, ...(selected && { selected }), ...(text && { text }) }],
      );
      const outcome = await answerCodeAsk(client, threadId, ask, { kind: 'question', answers });
      setRefusal(outcome.ok ? null : { ask: ask.id, message: outcome.message });
      return outcome.ok;
    };
    return {
      threadId,
      id: codeAskedAs(ask),
      questions: ask.questions.map(toFormQuestion),
      ready: true,
      asker: `${ask.session} on ${ask.computer}`,
      ...(problem && { problem }),
      answer,
    };
  }, [threadId, ask, problem, client]);
}
