/*
 * Shows chat questions and private forms that can be answered again and again, with a made-up send
 * that takes 900 ms and fails every second time. Asked keeps the answers that went out and hands
 * them back to ChatQuestion, while PrivateAsk keeps none and starts a new form. Each of them has
 * its own count of sends, so a failure in one does not shift the turn of another.
 */
import { useRef, useState } from 'react';

import { AnswerTile, AnswerTiles } from '@/controls/answer-tile';
import type { Answer, Question } from '@/message/questions';
import { ChatQuestion } from '@/questions/chat-question';
import type { SecureAsk } from '@/secure/secure-ask';
import { SecureForm } from '@/secure/secure-form';

import { Choice } from './choice';
import { Section, Stage } from './stage';

/** What the person is asked, and the fields for what only their computer may read. */
export default function QuestionsPage() {
  return (
    <Stage>
      <Asked title="Several questions" questions={QUESTIONS} />
      <Asked title="One question" questions={QUESTIONS.slice(1, 2)} />
      <Section title="Something private" stacked>
        {ASKS.map((ask) => (
          <PrivateAsk key={ask.id} ask={ask} />
        ))}
      </Section>
      <Section title="What came of it">
        <AnswerTiles>
          <AnswerTile name="bank.example on Studio Mac" value="Password entered" />
          <AnswerTile name="Studio Mac" value="Closed" quiet />
        </AnswerTiles>
      </Section>
    </Stage>
  );
}

/** Every other answer fails. */
function useUnsteadySend() {
  // A ref, because the count must outlast renders without causing one. The first send makes it 1
  // and fails, the second makes it 2 and succeeds.
  const count = useRef(0);
  return async () => {
    await new Promise((resolve) => setTimeout(resolve, 900));
    count.current += 1;
    return count.current % 2 === 0;
  };
}

/**
 * Undefined answers mean that the question is still open, so Ask again only has to clear them.
 */
function Asked({ title, questions }: { title: string; questions: Question[] }) {
  const [answers, setAnswers] = useState<Answer[]>();
  const goesOut = useUnsteadySend();
  return (
    <Section title={title} stacked>
      <Choice label="Ask again" onPress={() => setAnswers(undefined)} />
      <ChatQuestion
        questions={questions}
        askedAs={`gallery ${title}`}
        threadId={null}
        asking={!answers}
        open
        answered={answers !== undefined}
        answers={answers}
        submit={async (result) => {
          // The answers are stored only after a send that worked. After a failure the state stays
          // as it was, and the false result tells ChatQuestion.
          const isOut = await goesOut();
          if (isOut) setAnswers(result.answers);
          return isOut;
        }}
      />
    </Section>
  );
}

/**
 * Sending and declining share one count, so a failed send followed by a decline succeeds. A
 * success raises round, which is the form's key, and React then mounts an empty form; a failure
 * keeps the same form and returns a message for it.
 */
function PrivateAsk({ ask }: { ask: SecureAsk }) {
  const [round, setRound] = useState(0);
  const goesOut = useUnsteadySend();
  const answer = async () => {
    if (!(await goesOut())) return { ok: false, message: 'The computer no longer waits for this.' } as const;
    setRound(round + 1);
    return { ok: true } as const;
  };
  return <SecureForm key={round} ask={ask} note="Not kept in this chat." onSend={answer} onDecline={answer} />;
}

const QUESTIONS: Question[] = [
  {
    id: 'guests',
    type: 'single',
    header: 'Guests',
    prompt: 'How many will you be?',
    options: [{ label: 'Two' }, { label: 'A crowd', description: 'Everything on one big table' }],
  },
  { id: 'avoid', type: 'multi', prompt: 'What should I leave out?', options: [{ label: 'Meat' }, { label: 'Nuts' }] },
  { id: 'kitchen', type: 'attachment', header: 'Kitchen', prompt: 'May I see your kitchen?' },
];

/**
 * Must stand above ASKS, which calls it while the module loads. The id joins kind and label, so
 * two asks of one kind need different labels to keep their React keys apart. Fields in more come
 * last and replace the defaults, as length 6 does for the bank's code.
 */
const ask = (kind: SecureAsk['kind'], label: string, more: Partial<SecureAsk> = {}): SecureAsk => ({
  id: `${kind}${label}`,
  label,
  kind,
  site: 'bank.example',
  length: null,
  device: 'Studio Mac',
  key: '',
  ...more,
});

const ASKS = [
  ask('login', 'Sign in to your bank'),
  ask('code', 'The code that your bank sent you', { length: 6 }),
  ask('code', 'A code of any length', { site: null }),
  ask('secret', 'A key for the server, whose name is so long that it needs a second line', {
    site: 'a-very-long-name-of-a-page.in-a-land-far-away.example',
  }),
];
