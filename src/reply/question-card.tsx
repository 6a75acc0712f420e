/*
 * Draws the summary of a reply's questions and decides when it gives way to the composer. The
 * flags of the phase, the reply's liveness and the thread's open message together pick one of
 * three faces. The outer view is registered as the row's lead whichever branch is drawn.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { QuestionSummary } from '@/questions/question-summary';
import { SwapFace } from '@/controls/swap-face';
import type { PhaseOf } from '@/message/phases';

import { useQuestions, useRowLead } from './questions-context';

interface Props {
  phase: PhaseOf<'question'>;
  messageId: string;
  /** The reply is arriving. */
  live: boolean;
}

/** A question that the reply asked. While it waits for its answer, the composer shows it. */
export function QuestionCard({ phase, messageId, live }: Props) {
  const context = useQuestions();
  const registerLead = useRowLead();
  const { questions = [], answers, answered = false } = phase;
  // Read once at mount, so a card that was first seen answered is drawn plainly, while one
  // answered later keeps `SwapFace` and can morph.
  const [wasOpen] = useState(!answered);

  const summary = (isAnswered: boolean) => (
    <QuestionSummary questions={questions} answers={answers} answered={isAnswered} />
  );
  // Being answered wins over everything else. An unanswered question in a finished reply that
  // `openIn` does not name becomes `unanswered`.
  const isAsking = !answered && (context?.openIn === messageId || live);
  const face = isAsking ? 'asking' : answered ? 'answered' : 'unanswered';
  return (
    <View ref={registerLead} style={styles.frame}>
      {context && wasOpen ? (
        <SwapFace face={face} motion="morph">
          {(shown) => (shown === 'asking' ? null : summary(shown === 'answered'))}
        </SwapFace>
      ) : (
        summary(answered)
      )}
    </View>
  );
}

const styles = StyleSheet.create({ frame: { width: '100%', maxWidth: 480 } });
