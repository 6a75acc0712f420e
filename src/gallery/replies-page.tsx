/*
 * Shows words appearing at the pace of the reveal code, then the notices for replies that failed,
 * a question summary and a message sent meanwhile. Words picks the text and remounts PlayedWords
 * to play it again; PlayedWords passes what useReveal gives it on to Prose. Errors feeds
 * ReplyError with the same kind of content strings for limits, special markers and plain messages.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { QuestionSummary } from '@/questions/question-summary';
import { limitSentinel, LIMIT_REASONS } from '@/message/limit-sentinel';
import { spacing } from '@/foundation/theme/tokens';
import type { Question } from '@/message/questions';
import { Prose } from '@/prose/reply-prose';
import { ReplyError } from '@/reply/reply-error';
import { useReveal } from '@/reply/reveal';
import { createRevealClock } from '@/reply/reveal-clock';
import { SteerMessage } from '@/reply/steer-message';

import { Choice } from './choice';
import { Section, Stage } from './stage';

/** How words appear, and what replies hold beside them. */
export default function RepliesPage() {
  return (
    <Stage>
      <Words />
      <Errors />
      <Section title="Question" stacked>
        {[true, false].map((answered) => (
          <QuestionSummary key={String(answered)} questions={QUESTIONS} answers={ANSWERS} answered={answered} />
        ))}
      </Section>
      <Section title="Said while the reply was written" stacked>
        <SteerMessage content="Only on foot, please" />
      </Section>
    </Stage>
  );
}

/**
 * Three cases for splitting text into words: spaces, no spaces, and right-to-left script.
 */
const TEXTS = {
  English: 'Sea otters hold hands so that they don’t drift apart while they sleep. '.repeat(3),
  Chinese: '海獭睡觉时会手拉着手，这样就不会被海水冲散。有的海獭还会用海藻把自己裹起来。'.repeat(3),
  Arabic: 'تمسك ثعالب البحر بأيدي بعضها البعض حتى لا تنجرف بعيدًا أثناء النوم. '.repeat(3),
};

/**
 * Language and run together form the key of PlayedWords, so Again turns English0 into English1 and
 * the text plays from the start. At once is not part of the key, so switching it reaches the words
 * that are already playing.
 */
function Words() {
  const [language, setLanguage] = useState<keyof typeof TEXTS>('English');
  const [run, setRun] = useState(0);
  const [isImmediate, setIsImmediate] = useState(false);
  return (
    <Section title="Words" stacked>
      <View style={styles.row}>
        {(Object.keys(TEXTS) as (keyof typeof TEXTS)[]).map((name) => (
          <Choice key={name} label={name} chosen={name === language} onPress={() => setLanguage(name)} />
        ))}
        <Choice label="At once" chosen={isImmediate} onPress={() => setIsImmediate(!isImmediate)} />
        <Choice label="Again" onPress={() => setRun(run + 1)} />
      </View>
      <PlayedWords key={`${language}${run}`} text={TEXTS[language]} immediate={isImmediate} />
    </Section>
  );
}

function PlayedWords({ text, immediate }: { text: string; immediate: boolean }) {
  // The function itself is passed, so React calls it once for each mount and every replay gets a
  // fresh clock. Calling it here would build a clock on each render and throw it away.
  const [clock] = useState(createRevealClock);
  const { text: shown, caughtUp, pace } = useReveal(text, false, clock, true, { startEmpty: true, immediate });
  // The text counts as live until the reveal has caught up with it.
  return <Prose id="words" text={shown} live={!caughtUp} reveal pace={pace} />;
}

/**
 * Built once when the module loads, so no time that depends on now belongs here; Errors makes
 * those itself.
 */
const ERRORS = {
  endless: limitSentinel({ reason: 'session_exhausted', resetsAt: null }),
  feature: '__AUTUMN_GATE__:reasoning',
  overloaded: '__SERVER_OVERLOAD__',
  other: 'The model went away.',
  nothing: '',
};

function Errors() {
  // Five hours from the mount, 18,000,000 ms. The initializer fixes it once, or each render would
  // move the reset further away. The separate weekly notice has resetsAt 0, a time long past.
  const [resetsAt] = useState(() => Date.now() + 5 * 3_600_000);
  return (
    <Section title="Why a reply is not there" stacked>
      {LIMIT_REASONS.map((reason) => (
        <ReplyError key={reason} content={limitSentinel({ reason, resetsAt })} />
      ))}
      <ReplyError content={limitSentinel({ reason: 'weekly_exhausted', resetsAt: 0 })} onRetry={() => {}} />
      {Object.entries(ERRORS).map(([name, content]) => (
        <ReplyError key={name} content={content} onRetry={() => {}} />
      ))}
    </Section>
  );
}

const QUESTIONS: Question[] = [
  { id: 'guests', type: 'single', prompt: 'How many will you be?' },
  { id: 'avoid', type: 'multi', prompt: 'What should I leave out?' },
];
/**
 * Answers one of the two questions, so the summary also shows how a question without an answer
 * looks.
 */
const ANSWERS = [{ id: 'guests', selected: ['Four to six'] }];

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md } });
