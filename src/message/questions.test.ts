/*
 * Plays the life of a question: it is found open in the last reply, a form's values become
 * answers, and these are written out as the user's message. That message is later recognised by
 * writing the answers out again and comparing, so `serializeAnswers` and `isFormAnswer` must stay
 * in step.
 */
import { expect, it } from 'vitest';

import type { AssistantMessage, ChatMessage } from './message';

import {
  answerText,
  askingIn,
  isFormAnswer,
  openQuestionIn,
  optionDetail,
  serializeAnswers,
  toAnswer,
  withAnswers,
  type Question,
} from './questions';

const colour: Question = {
  id: 'c',
  prompt: 'Which colour?',
  header: 'Colour',
  type: 'single',
  options: [{ label: 'Blue' }],
};
/**
 * The blank header makes the written answer fall back to the trimmed prompt.
 */
const size: Question = { id: 's', prompt: ' Which size? ', header: ' ', type: 'text' };
const files: Question = { id: 'f', prompt: 'Files?', type: 'attachment' };

const reply = (status: string | undefined, ...phases: AssistantMessage['phases']): ChatMessage => ({
  id: 'r',
  role: 'assistant',
  content: '',
  createdAt: 1,
  status,
  phases,
});
const said = (content: string): ChatMessage => ({ id: 'u', role: 'user', content, createdAt: 2 });
const ask = (...questions: Question[]) => ({ kind: 'question', questions }) as const;

// While the reply streams, its question is shown but not ready. After a stop or an error it is not
// shown at all, hence the undefined.
it.each([
  ['streaming', false, null],
  ['complete', true, 'r'],
  ['stopped', undefined, null],
  ['error', undefined, null],
])('a question in a reply that is %s', (status, ready, open) => {
  const messages = [said('hi'), reply(status, ask(colour))];
  expect(askingIn(messages)?.ready).toBe(ready);
  expect(openQuestionIn(messages)).toBe(open);
  // A later written message of the user closes the question, as the reply is no longer last.
  expect(openQuestionIn([...messages, said('later')])).toBeNull();
  // What is said in a call answers nothing.
  const spoken = [...messages, { ...reply('complete'), id: 'v', voice: true as const }, { ...said('Hm'), voice: true as const }];
  expect([askingIn(spoken)?.ready, openQuestionIn(spoken)]).toEqual([ready, open]);
});

it('writes answers out, and knows them again', () => {
  const answers = [
    toAnswer(colour, { selected: ['Blue'], text: ' dark ' }, []),
    toAnswer(size, { selected: [], text: ' ' }, []),
  ];
  // Text is trimmed first, so a lone space counts as skipped.
  expect(answers).toEqual([
    { id: 'c', selected: ['Blue'], text: 'dark' },
    { id: 's', skipped: true },
  ]);
  const text = serializeAnswers([colour, size], answers);
  expect(text).toBe('Colour: Blue — dark\nWhich size?: Skipped');
  // A single question needs no label, and the answer to "s" is ignored because that question was
  // not passed.
  expect(serializeAnswers([colour], answers)).toBe('Blue — dark');

  // Of two unanswered phases the later one is open, so the answers go there and `files` stays
  // untouched.
  const asking = reply('complete', ask(files), ask(colour, size));
  const answered = withAnswers(asking, answers);
  // Both sides are trimmed, so the trailing line break does no harm.
  expect(isFormAnswer(answered, said(`${text}\n`))).toBe(true);
  // Nothing is marked as answered here, so the same text is an ordinary message.
  expect(isFormAnswer(asking, said(text))).toBe(false);
  // The earlier question is the open one now.
  expect(askingIn([answered])?.questions).toEqual([files]);
  expect(withAnswers(said('hi'), answers)).toEqual(said('hi'));
});

it('an answer of files names them, or says that there are none', () => {
  // For this type typed text is dropped and only the file names count.
  const answer = toAnswer(files, { selected: [], text: 'ignored' }, [{ name: 'a.png' }, { name: 'b.txt' }]);
  expect(answerText(files, answer)).toBe('Attached a.png, b.txt');
  expect(answerText(files, undefined)).toBe('No files attached');
});

it('shows of an option what its label does not say', () => {
  // Lines are compared after trimming: " A " repeats the label and goes.
  expect(optionDetail({ label: 'A', description: ' A ', preview: 'b' })).toBe('b');
  expect(optionDetail({ label: 'A', description: 'b', preview: 'b ' })).toBe('b');
});
