/*
 * Describes questions put to the person, which stand as a card once they are complete and as a
 * step before that.
 */
import IconMessageDots from '@tabler/icons-react-native/IconMessageDots';

import { counted } from '@/foundation/counted';

import { toAnswers, toQuestions } from '../readers/step-items';
import { marked } from '../readers/tolerant';
import { stepKind, sum, type Raw } from './step-kind';

export const question = stepKind({
  read: (raw: Raw) => ({
    questions: toQuestions(raw.questions),
    answers: toAnswers(raw.answers),
    answered: marked(raw.answered),
  }),
  glyph: { sf: 'ellipsis.bubble.fill', fallback: IconMessageDots },
  doing: 'Putting a question together',
  done: ({ questions }) =>
    questions && questions.length > 1 ? `Asked you ${questions.length} questions` : 'Asked you a question',
  // A step with no question list counts as one, matching the single question that `done` tells:
  // lists of 2 and none make 3.
  all: (steps) => `Asked you ${counted(sum(steps.map(({ questions }) => questions?.length ?? 1)), 'question')}`,
  // Finishing without any question also leaves it a step, as a card would have nothing to ask.
  isStep: ({ pending, questions }) => pending === true || !questions?.length,
  isAnswer: true,
  runs: true,
});
