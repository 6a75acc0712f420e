/*
 * Draws questions with what was answered to them, below a line that tells whether they were
 * answered. Answers are matched to questions by id, so their order doesn't matter and some may be
 * missing. The list has no background, which lets the question panel put it on its own paper,
 * while QuestionSummary wraps it in a card.
 */
import IconCircleCheckFilled from '@tabler/icons-react-native/IconCircleCheckFilled';
import IconHelpCircle from '@tabler/icons-react-native/IconHelpCircle';
import { Text, View } from 'react-native';

import { Icon } from '@/foundation/icon';
import { createThemedStyles } from '@/foundation/theme/theme';
import { spacing, typography } from '@/foundation/theme/tokens';

import { answerText, type Answer, type Question } from '@/message/questions';

const ANSWERED = { sf: 'checkmark.circle.fill', fallback: IconCircleCheckFilled } as const;
const OPEN = { sf: 'questionmark.circle', fallback: IconHelpCircle } as const;

export interface AnswerListProps {
  questions: readonly Question[];
  answers?: readonly Answer[];
  /**
   * Answers are shown only when this is set, even if some are passed in. It also overrules
   * compactAnswers: without it the questions stay, as the list would otherwise have nothing but
   * its heading.
   */
  answered: boolean;
  /** Leaves the questions out once they are answered. */
  compactAnswers?: boolean;
}

/** What was asked, and what the person said to it. */
export function AnswerList({ questions, answers = [], answered, compactAnswers = false }: AnswerListProps) {
  const styles = useStyles();
  return (
    <View style={styles.list}>
      <View style={styles.head}>
        <Icon {...(answered ? ANSWERED : OPEN)} size={15} ink="foregroundMuted" />
        <Text style={styles.state}>{answered ? 'Answered' : 'Not answered'}</Text>
      </View>
      {questions.map((question, index) => {
        // Stays undefined for a question without an answer, and goes to answerText like that. If
        // an id occurs twice, the first answer counts.
        const answer = answers.find(({ id }) => id === question.id);
        // A missing answer looks the same as a skipped one: lighter and muted, so that real
        // answers stand out.
        const isQuiet = !answer || answer.skipped;
        return (
          <View key={question.id} style={[styles.question, index > 0 && styles.ruled]}>
            {!(answered && compactAnswers) && <Text style={styles.prompt}>{question.prompt}</Text>}
            {answered && (
              <Text selectable style={[styles.answer, isQuiet && styles.quiet]}>
                {answerText(question, answer)}
              </Text>
            )}
          </View>
        );
      })}
    </View>
  );
}

/** The same on a card of its own. */
export function QuestionSummary(props: AnswerListProps) {
  const styles = useStyles();
  return (
    <View style={styles.paper}>
      <AnswerList {...props} />
    </View>
  );
}

/**
 * The paper has the same radius of 20 as the closed question panel, so the two cards look alike.
 * The rule is drawn above a question and left off the first one.
 */
const useStyles = createThemedStyles((colors) => ({
  paper: {
    borderRadius: 20,
    borderCurve: 'continuous',
    borderWidth: 1,
    borderColor: colors.hairline,
    backgroundColor: colors.card,
  },
  list: { padding: spacing.lg, gap: spacing.md },
  head: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  state: { ...typography.footnote, color: colors.foregroundMuted },
  question: { gap: 2 },
  ruled: { paddingTop: spacing.md, borderTopWidth: 1, borderTopColor: colors.hairline },
  prompt: { ...typography.subtitle, color: colors.foregroundSoft },
  answer: { ...typography.subtitle, fontWeight: '500', color: colors.foreground },
  quiet: { fontWeight: '400', color: colors.foregroundMuted },
}));
